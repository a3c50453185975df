/** Notices a web view that recolours pages by itself, and marks the app view so that pictures stay right. */
export function detectDarkMode() {
  const probe = document.getElementById('auto-dark-mode-detection');
  if (!probe) return;
  const isRecoloured = getComputedStyle(probe).backgroundColor !== 'rgb(255, 255, 255)';
  console.log('[JS] The web view recolours pages:', isRecoloured);
  document.getElementById('app-view')?.classList.toggle('dark-mode', isRecoloured);
}
