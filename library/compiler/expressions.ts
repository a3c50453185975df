/** The faces that the avatars can make. */
export const expressions = [
  ...['neutral', 'smile', 'happy', 'delight', 'smirk', 'wink', 'thinking', 'doubt', 'sad', 'tears'],
  ...['worried', 'shy', 'tired', 'angry', 'rage', 'disgust', 'shock'],
];
