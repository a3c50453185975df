/** The length in code points (`uc`) and in 16-bit units (`reg`). */
export const countCharsInString = (text: string) => ({ uc: [...text].length, reg: text.length });

export const checkIfTextErased = (text: string) => text.trim() === '';

export const getCustomBackgroundUrl = (fileName: string, assetsUrl: string, assetsEnvironment: string) =>
  `${assetsUrl}/${assetsEnvironment}/backgrounds/${fileName}`;

/** "&tags[0]=x&tags[1]=y", to be appended to a query. */
export const convertArrayToURLString = (values: readonly (string | number)[], key: string) =>
  values.map((value, index) => `&${key}[${index}]=${encodeURIComponent(value)}`).join('');
