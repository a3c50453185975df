/**
 * Players change their picture under the same address. Call this once when a view opens: the returned function
 * stamps web addresses with that moment, so that each picture is fetched anew once, and not at every drawing.
 */
export function freshPictures(stamp = Date.now()): (address: string | null | undefined) => string {
  return address => {
    if (!address || !/^https?:/i.test(address) || !URL.canParse(address)) return address ?? '';
    const url = new URL(address);
    url.searchParams.set('t', String(stamp));
    return url.href;
  };
}
