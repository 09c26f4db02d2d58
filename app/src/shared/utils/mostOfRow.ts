/** The most units of one row of gear. Whatever is longer was meant for another field, such as a scanned bar code. */
export const mostOfRow = 9999
