import { type Dispatch, type SetStateAction, useCallback, useEffect, useState } from 'react'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { appStorage } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'

interface Persisted<T> {
  key: string
  value: T
  /** Another tab wrote this value: writing it again could undo what that tab wrote since. */
  received: boolean
}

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

/** A state value that survives reloads and follows the other tabs. */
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
    window.addEventListener('storage', follow)
    return () => window.removeEventListener('storage', follow)
  }, [key, initialValue])

  const setValue = useCallback<Dispatch<SetStateAction<T>>>((next) => {
    setStored((current) => {
      const value = typeof next === 'function' ? (next as (previous: T) => T)(current.value) : next
      return Object.is(value, current.value) ? current : { ...current, value, received: false }
    })
  }, [])

  return [state.value, setValue]
}
