/** The address with these parameters in its query; one that is there already is replaced. */
export function packUrl(address: string, parameters: Readonly<Record<string, string | number | boolean>>) {
  const url = new URL(address, globalThis.location?.href);
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, String(value));
  return url.href;
}
