/** Tells by a path's end whether it is a file of certain kinds. */
export class FileExtensionValidator {
  private readonly validExtensions: Set<string>;

  static ForImages() {
    return new FileExtensionValidator(['jpg', 'jpeg', 'png', 'gif', 'bmp', 'svg', 'webp']);
  }

  constructor(extensions: readonly string[]) {
    // Only one leading dot goes: ".JPG" becomes "jpg", while "tar.gz" keeps its dot and is refused
    // below.
    const names = extensions.map(extension => extension.replace(/^\./, '').toLowerCase());
    if (names.some(name => name.includes('.'))) {
      throw new Error(
        'FileExtensionValidator does not support complex file extensions with multiple `.` characters.',
      );
    }
    this.validExtensions = new Set(names);
  }

  hasValidExtension(path: string) {
    // "a/photo.JPG" gives "jpg". Nothing after the dot is cut off, so "a.png?v=1" gives "png?v=1"
    // and doesn't match.
    const dot = path.lastIndexOf('.');
    return dot >= 0 && this.validExtensions.has(path.slice(dot + 1).toLowerCase());
  }
}
