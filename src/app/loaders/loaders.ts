import { ErrorScreenManager } from './error-screen-manager';
import { LoadingScreenManager } from './loading-screen-manager';

// The page's first script: something is on the screen while the rest is still on its way.
ErrorScreenManager.getInstance();
LoadingScreenManager.getInstance().showLoadingScreen();
