/** In points. */
export const page = { width: 842, height: 595 }
export const margin = 30
export const bodySize = 9
export const headerSize = 10
export const padding = 3
export const border = 0.5
/** A column is never narrower for its own sake, nor wider, however much it holds. */
export const narrowest = 60
export const widest = 200
