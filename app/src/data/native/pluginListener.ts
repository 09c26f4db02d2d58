export interface ListenerHandle {
  remove: () => Promise<void> | void
}

/** Holds one listener of a plugin: whoever starts it again replaces it. */
export function createListenerSlot() {
  let current: ListenerHandle | null = null
  const clear = async () => {
    const before = current
    current = null
    await before?.remove()
  }
  return {
    clear,
    async replace(add: () => Promise<ListenerHandle> | undefined) {
      await clear()
      current = (await add()) ?? null
    },
  }
}
