/** After this a story goes on without the picture that it waits for. */
export const PICTURE_PATIENCE = 8000;
