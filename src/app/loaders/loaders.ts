import { ErrorScreenManager } from './error-screen-manager';
import { LoadingScreenManager } from './loading-screen-manager';

// The page's first script. The loading screen stands in the page itself; from here on its bar moves.
ErrorScreenManager.getInstance();
LoadingScreenManager.getInstance().updateProgress(0);
