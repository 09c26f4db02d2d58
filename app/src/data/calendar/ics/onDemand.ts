/** Reading calendar files takes a library that few visits need. */
export const loadIcsReader = () => import('./readIcs')
export const loadSeries = () => import('./expandSeries')
