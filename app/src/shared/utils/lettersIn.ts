/** How many letters a text has, of any alphabet. */
export const lettersIn = (text = ''): number => text.match(/\p{L}/gu)?.length ?? 0
