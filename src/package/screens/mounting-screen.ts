import '../../core/ui/controls.css';
import './mounting-screen.css';
import { app } from '../../app/registry';
import { reportError } from '../../app/report-error';
import { noticeNetworkFailure } from '../../app/tell-network-failure';
import { createElement, html } from '../../core/markup';
import { Scope } from '../../core/scope';
import { Screen } from '../../core/ui/screen';
import type { Mount } from '../mount-types';

/** A screen of the app that only shows a mount of the package: full size, without header and footer. */
export abstract class MountingScreen extends Screen {
  /** Ends with the mount. */
  protected opening = new Scope();

  override get className() {
    return 'creation-tools-screen';
  }

  override get showsHeader() {
    return false;
  }

  override get showsFooter() {
    return false;
  }

  override didClose() {
    this.dispose();
  }

  protected dispose() {
    this.opening.end();
  }

  /** Takes the place of the former mount. */
  protected mount<Props>(mount: Mount<Props>, props: NoInfer<Props>) {
    this.renew().add(mount({ ...props, container: this.el }));
  }

  /** For a mount whose code is loaded apart from its screen. A screen that has closed meanwhile mounts nothing. */
  protected async mountLoaded<Props>(load: () => Promise<Mount<Props>>, props: NoInfer<Props>) {
    const waiting = this.renew();
    const spinner = createElement(html`<div class="spinner" role="status" aria-label="Loading"></div>`);
    this.el.append(spinner);
    waiting.add(() => spinner.remove());
    try {
      const mount = await load();
      if (!waiting.isEnded) this.mount(mount, props);
    } catch (error) {
      reportError('[CT] A screen could not be mounted', error);
      if (!this.el.isConnected) return;
      const { current } = app.getInstance().router;
      await app.getInstance().showMainScreen();
      void noticeNetworkFailure(current);
    }
  }

  private renew() {
    this.dispose();
    this.opening = new Scope();
    return this.opening;
  }
}
