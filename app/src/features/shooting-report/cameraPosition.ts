/** Which tape a letter has, from 0. */
export const cameraPosition = (letter: string): number => Math.max(0, letter.toUpperCase().charCodeAt(0) - 65)
