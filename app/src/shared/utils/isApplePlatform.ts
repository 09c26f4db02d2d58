/** Whether shortcuts use the Command key here. */
export const isApplePlatform = (): boolean =>
  typeof navigator !== 'undefined' && /Mac|iP(hone|ad|od)/.test(navigator.userAgent)
