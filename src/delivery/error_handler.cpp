/*
 * Picks the alert that fits the kind of failure and hands it the caller's callbacks; a paused
 * download shows nothing and calls neither.
 */
#include "delivery/error_handler.h"

#include "delivery/alert_manager.h"

namespace delivery {

void ErrorHandler::HandleErrorAlert(ErrorType errorType, engine::Callback<> actionOnAgree,
                                    engine::Callback<> actionOnRetry) {
  switch (errorType) {
    case ErrorType::InsufficientStorage: return AlertManager::ShowInsufficientStorageAlert(actionOnAgree);
    // Here the retry callback goes first. Both have the same type, so swapped arguments would
    // still compile.
    case ErrorType::NoInternet: return AlertManager::ShowNoInternetAlert(actionOnRetry, actionOnAgree);
    case ErrorType::DownloadFailed: return AlertManager::ShowDownloadFailedAlert(actionOnAgree);
    case ErrorType::DownloadPaused: return;
  }
}

}  // namespace delivery
