import { createStore } from 'zustand/vanilla'
import { getCurrentUid, subscribeToAuth } from './authState'

const store = createStore<{ uid: string | null }>(() => ({ uid: null }))

/** Says to which account the records of this device belong; null while that is not clear. Sync finds it out. */
export const setRecordOwner = (uid: string | null): void => store.setState({ uid })

/**
 * Who is signed in, once it is clear that the records of this device are theirs. Whatever acts on records at the server by
 * itself asks this: somebody else's invoice would get its number from the account of a guest.
 */
export function getOwnerUid(): string | null {
  const { uid } = store.getState()
  return uid === getCurrentUid() ? uid : null
}

export function subscribeToOwner(listener: () => void): () => void {
  const stops = [subscribeToAuth(listener), store.subscribe(listener)]
  return () => {
    for (const stop of stops) stop()
  }
}
