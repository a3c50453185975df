import { sleep } from '../timing/waits';

/** Before a lost file is asked for again. */
const PAUSE = 400;

const files = new Map<string, Promise<unknown>>();
const missing = new Set<string>();

/** Something that was wanted can't be had: the network has failed, or the files have gone from the server. */
export const isCodeMissing = () => missing.size > 0;

/** A browser may keep a failed import for as long as the page lives, but never a failed request. */
async function fetchScript(address: string) {
  const response = await fetch(address);
  // Some hosts answer with their page for whatever they don't have.
  const isPage = response.headers.get('content-type')?.startsWith('text/html');
  if (!response.ok || isPage) throw new Error(`${response.status} for ${address}`);
  await response.arrayBuffer();
}

function addStyles(address: string) {
  const link = document.createElement('link');
  link.rel = 'stylesheet';
  link.crossOrigin = '';
  link.href = address;
  return new Promise((resolve, reject) => {
    const fail = () => {
      link.remove();
      reject(new Error(`No styles from ${address}`));
    };
    // A page that a host sends in their place counts as loaded, without a rule.
    link.onload = () => (link.sheet?.cssRules.length ? resolve(undefined) : fail());
    link.onerror = fail;
    document.head.append(link);
  });
}

/** A script that the page itself names is on its way. Styles that it only preloads have yet to be put to use. */
const isOfPage = (address: string) =>
  [...document.querySelectorAll<HTMLLinkElement>(`link[href="${address}"]`)].some(
    link => link.rel === 'modulepreload' || link.sheet,
  );

async function ask(address: string) {
  if (isOfPage(address)) return;
  const bring = address.endsWith('.css') ? addStyles : fetchScript;
  try {
    await bring(address).catch(() => sleep(PAUSE).then(() => bring(address)));
    missing.delete(address);
  } catch (error) {
    files.delete(address);
    missing.add(address);
    throw error;
  }
}

function bring(address: string) {
  const known = files.get(address) ?? ask(address);
  files.set(address, known);
  return known;
}

/**
 * The build puts this around every `import()`. The files that it needs are in the browser's cache before the import
 * names them, so a lost one costs a second request and no more.
 */
export async function loadCode<Code>(load: () => Promise<Code>, needed: readonly string[] = []) {
  await Promise.all(needed.map(file => bring(`/${file}`)));
  return load();
}
