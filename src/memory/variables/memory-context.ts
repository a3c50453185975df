import { assetsEnvironment, assetsUrl } from '../../config/environments';
import { FileExtensionValidator } from '../../core/web/file-extension-validator';

export const MEMORY_ICONS = 'icons/choiceMemoryIcons';

const EXTENSIONS = new Map([
  [MEMORY_ICONS, 'png'],
  ['background', 'jpg'],
  ['character', 'png'],
]);

const images = FileExtensionValidator.ForImages();

/** Knows where the pictures lie that stories name by an id. */
export class MemoryContext {
  constructor(private readonly root = `${assetsUrl}/${assetsEnvironment}`) {}

  getAssetAddress(group: string, id: string): string;
  getAssetAddress(group: string, id: string | null | undefined): string | undefined;
  getAssetAddress(group: string, id: string | null | undefined): string | undefined {
    if (id === undefined || id === null) return undefined;
    const path = `${this.root}/${group}/${id}`;
    return images.hasValidExtension(path) ? path : `${path}.${EXTENSIONS.get(group) ?? 'jpg'}`;
  }
}

/**
 * The icon of that name on the app's own asset host. In a room the address comes from another player's phone, and any
 * other place could act for whoever loads it, such as sign them out.
 */
export function ownIconAddress(address: unknown): string {
  const name = String(address ?? '').replace(/.*[/\\]/s, '');
  return name && new MemoryContext().getAssetAddress(MEMORY_ICONS, name);
}
