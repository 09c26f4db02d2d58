import { type Dispatch, type SetStateAction, useCallback, useEffect, useState } from 'react'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { appStorage } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'

interface Persisted<T> {
  key: string
  value: T
  /** Another tab or component wrote this value: writing it again could undo what was written there since. */
  received: boolean
  /** Somebody has just chosen it here. */
  isNew?: boolean
}

/** Components of this page that keep a value. The browser tells only other tabs what was stored. */
const followers = new Set<(key: string, value: unknown, from: unknown) => void>()

let mirrorWrites: Promise<unknown> = Promise.resolve()

/** Writes copies one after the other, so that a slow store never gets an older value after a newer one. */
function mirror(key: string, text: string) {
  mirrorWrites = mirrorWrites.then(() => keyValueStore.setItem(key, text)).catch(() => {})
}

function read<T>(text: string | null, initialValue: T): T {
  if (text === null) return initialValue
  try {
    return JSON.parse(text) as T
  } catch {
    return initialValue
  }
}

/** A state value that survives reloads and is the same in all tabs, and wherever this page uses its key. */
export function usePersistedState<T>(key: string, initialValue: T): [T, Dispatch<SetStateAction<T>>] {
  const load = (): Persisted<T> => ({ key, value: read(appStorage.get(key), initialValue), received: false })
  const [stored, setStored] = useState(load)
  let state = stored
  if (stored.key !== key) {
    state = load() // The value of one key must never be written under another.
    setStored(state)
  }

  useEffect(() => {
    if (state.received) return
    const text = JSON.stringify(state.value)
    if (text === undefined) return
    appStorage.set(state.key, text)
    mirror(state.key, text)
    if (state.isNew) for (const tell of followers) tell(state.key, state.value, setStored)
  }, [state])

  useEffect(() => {
    const follow = (event: StorageEvent) => {
      if (event.key !== storageNames.localPrefix + key) return
      try {
        const value = event.newValue === null ? initialValue : (JSON.parse(event.newValue) as T)
        setStored({ key, value, received: true })
      } catch {
        // A text that is no value changes nothing here.
      }
    }
    const take = (other: string, value: unknown, from: unknown) => {
      // Whoever wrote it may have chosen something else since.
      if (other !== key || from === setStored) return
      setStored((current) =>
        Object.is(value, current.value) ? current : { key, value: value as T, received: true },
      )
    }
    window.addEventListener('storage', follow)
    followers.add(take)
    return () => {
      window.removeEventListener('storage', follow)
      followers.delete(take)
    }
  }, [key, initialValue])

  const setValue = useCallback<Dispatch<SetStateAction<T>>>((next) => {
    setStored((current) => {
      const value = typeof next === 'function' ? (next as (previous: T) => T)(current.value) : next
      return Object.is(value, current.value) ? current : { ...current, value, received: false, isNew: true }
    })
  }, [])

  return [state.value, setValue]
}
