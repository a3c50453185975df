import { ErrorScreenManager } from './app/loaders/error-screen-manager';
import { LoadingScreenManager } from './app/loaders/loading-screen-manager';
import { offerWebViewUpdate, oldWebViewTexts } from './app/old-web-view';
import { prefetchAvatarDocuments } from './avatar/system/avatar-documents';
import { BANDWIDTH_ERROR_CONFIG } from './config/flags';

// The page's first script: small, so that the loading screen's bar moves while the app itself is on its way.
LoadingScreenManager.getInstance().updateProgress(0);
document.getElementById('loading-manager__loading-bar_subtitle')?.replaceChildren();
offerWebViewUpdate();
prefetchAvatarDocuments();
import('./main').catch(error => {
  console.error('[JS] The app could not be loaded', error);
  const { title, message } = BANDWIDTH_ERROR_CONFIG;
  LoadingScreenManager.getInstance().hideLoadingScreen();
  ErrorScreenManager.getInstance().showErrorMessage({
    title: title.noNetwork,
    message: message.noNetwork,
    ...oldWebViewTexts(),
    messageCTA: 'Try Again',
    onClick: () => location.reload(),
  });
});
