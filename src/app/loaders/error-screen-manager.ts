export interface ErrorMessage {
  title?: string;
  message?: string;
  imageSrc?: string;
  messageCTA: string;
  onClick(): void;
}

function element<Type extends HTMLElement>(id: string): Type | undefined {
  const found = document.getElementById(id);
  if (!found) console.log(`[ErrorScreenManager] element with id ${id} not found`);
  return (found as Type | null) ?? undefined;
}

/** The full-page error with one button; it works when nothing else does and stays until the page reloads. */
export class ErrorScreenManager {
  private static instance?: ErrorScreenManager;

  static getInstance() {
    ErrorScreenManager.instance ??= new ErrorScreenManager();
    return ErrorScreenManager.instance;
  }

  showErrorMessage({ title, message, imageSrc, messageCTA, onClick }: ErrorMessage) {
    const container = document.getElementById('error-manager__container');
    if (!container) {
      console.log('[ErrorScreenManager] errorContainer not found');
      return;
    }
    const heading = element('error-manager__error-title');
    if (heading && title) heading.textContent = title;
    const text = element('error-manager__error-message');
    if (text && message) text.textContent = message;
    const backdrop = element<HTMLImageElement>('error-manager__img');
    if (backdrop && imageSrc) backdrop.src = imageSrc;
    // The network may be what has failed: before this, or now, when the backdrop is first asked for.
    for (const picture of [backdrop, element<HTMLImageElement>('error-manager__error-image')]) {
      picture?.addEventListener('error', () => picture.remove());
      if (picture?.complete && !picture.naturalWidth) picture.remove();
    }
    container.style.display = '';
    container.focus();
    const button = element<HTMLButtonElement>('error-manager__error-cta');
    if (!button) return;
    button.textContent = messageCTA;
    button.onclick = () => {
      button.disabled = true;
      onClick();
    };
  }
}
