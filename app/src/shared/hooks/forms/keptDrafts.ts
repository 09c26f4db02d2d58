import { useEffect, useEffectEvent } from 'react'
import { isFactoryResetRunning } from '@/data/storage-service/constants'
import { storageNames } from '@/shared/services/storageNames'
import { type Difference, differenceOf } from '@/shared/utils/difference'

// Drafts are kept in the session of their tab, so that the same form in two tabs doesn't mix.
const keyOf = (name: string) => `${storageNames.localPrefix}draft:${name}`
const pause = 300

export function readKeptDraft(name: string): Difference | null {
  try {
    return JSON.parse(sessionStorage.getItem(keyOf(name)) ?? 'null')
  } catch {
    return null // Blocked storage holds nothing.
  }
}

export function keepDraft(name: string, difference: Difference | null): void {
  if (isFactoryResetRunning()) return // The next person on this device would read it.
  try {
    if (difference) sessionStorage.setItem(keyOf(name), JSON.stringify(difference))
    else sessionStorage.removeItem(keyOf(name))
  } catch {
    // Without room to keep the text, it is still in its form.
  }
}

/** Keeps what was typed until it is saved or discarded; a form that opens anew after a reload begins with it. */
export function useKeptDraft(name: string | null, typed: { before: object; after: object } | null): void {
  const keep = useEffectEvent(() => {
    if (name) keepDraft(name, typed && differenceOf(typed.before, typed.after))
  })
  useEffect(() => {
    if (!name || !typed) return
    const timer = setTimeout(() => keep(), pause)
    const keepNow = () => keep()
    window.addEventListener('pagehide', keepNow)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('pagehide', keepNow)
    }
  }, [name, typed])
}
