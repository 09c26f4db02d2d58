/** For `useSyncExternalStore` where there is nothing to follow. */
export const subscribeToNothing = () => () => {}
