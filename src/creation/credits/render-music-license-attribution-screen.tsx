/*
 * Shows the engine's document "credits" as a page in the given container, with Back wired to the
 * caller's onExit. The engine service is made once for each mount, outside the component, so that
 * renders share it; the page asks it for the document when it appears.
 */
import { CreationToolsEngineService } from '../../package/engine/creation-tools-engine-service';
import { mountScreen } from '../../package/mount';
import type { Mount } from '../../package/mount-types';
import type { MusicLicenseAttributionProps } from '../../package/screens/music-license-attribution';
import { DocumentPage } from '../document-view';

const MusicLicenseAttribution = ({
  engineService,
  onExit,
}: {
  engineService: CreationToolsEngineService;
  onExit(): void;
}) => <DocumentPage load={() => engineService.loadDocumentByAliasOrUuid('credits')} onBack={onExit} />;

export const renderMusicLicenseAttributionScreen: Mount<MusicLicenseAttributionProps> = ({
  container,
  engine,
  onExit,
}) => {
  const engineService = new CreationToolsEngineService(engine, { name: 'MusicLicenseAttribution' });
  return mountScreen(container, <MusicLicenseAttribution engineService={engineService} onExit={onExit} />);
};
