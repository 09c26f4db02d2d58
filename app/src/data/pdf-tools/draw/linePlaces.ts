/** Where texts stand along the edges of a page. */
export const linePlaces = [
  'topLeft',
  'topMiddle',
  'topRight',
  'bottomLeft',
  'bottomMiddle',
  'bottomRight',
] as const
export type LinePlace = (typeof linePlaces)[number]
