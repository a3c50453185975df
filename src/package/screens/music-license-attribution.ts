/*
 * Mounts the music credits from code loaded on demand, and on exit leads back towards the screen
 * they were opened from. The loader comes in through the constructor, and each opening passes it
 * to mountLoaded together with the exit callback.
 */
import { app } from '../../app/registry';
import type { EngineService } from '../../net/engine-service';
import type { Mount } from '../mount-types';
import { MountingScreen } from './mounting-screen';

declare module '../../app/registry' {
  interface Views {
    musicLicenseAttribution: MusicLicenseAttribution;
  }
}

export interface MusicLicenseAttributionProps {
  engine: EngineService;
  onExit(): void;
}

/** Shows the music credits, which are opened from the side menu. */
export class MusicLicenseAttribution extends MountingScreen {
  constructor(private readonly loadMount: () => Promise<Mount<MusicLicenseAttributionProps>>) {
    super();
  }

  override get className() {
    return 'creation-tools-screen fullscreen';
  }

  override didOpen() {
    return this.mountLoaded(this.loadMount, {
      engine: app.Managers.engineService,
      onExit: () => this.exit(),
    });
  }

  private async exit() {
    const view = app.getInstance();
    // Two screens are told apart by name; any other value, or none, leads to the showcase.
    const from = view.previousScreenClassName;
    if (from === 'discovery') await view.showDiscoveryNewScreen();
    else if (from === 'promptSearch') await view.showPromptSearchScreen();
    else await view.showShowcaseScreen();
    // Waits for the target screen; if showing it fails, the menu isn't toggled.
    await app.sidemenu.toggleView();
  }
}
