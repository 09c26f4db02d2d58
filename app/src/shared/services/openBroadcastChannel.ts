/** Speaks to the other tabs; null where the browser refuses that, as Firefox does together with storage. */
export function openBroadcastChannel(name: string): BroadcastChannel | null {
  try {
    return new BroadcastChannel(name)
  } catch {
    return null // every tab is then on its own
  }
}
