/** Clears the properties that an author has "removed", in place: the player's own avatar shows through there. */
export function cleanAvatarConfig<Properties extends object>(properties: Properties): Properties {
  for (const [name, value] of Object.entries(properties)) {
    if (typeof value === 'string' && value.toLowerCase() === 'removed')
      Object.assign(properties, { [name]: null });
  }
  return properties;
}
