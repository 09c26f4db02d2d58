import { useLayoutEffect, useState } from 'react'
import { merge } from '@/data/changes'
import { isEqual } from '@/shared/utils/difference'
import { keepDraft, readKeptDraft, useKeptDraft } from './keptDrafts'

/**
 * Keeps typed text through a reload, for a form that holds its values elsewhere than in `useDraft`, such as one that
 * shows in a calendar while somebody types. `put` gets the values that come back.
 */
export function useOwnForm<Values extends object>(
  name: string,
  values: Values,
  put: (values: Values) => void,
) {
  const [first] = useState(values)
  const [isRestored, setIsRestored] = useState(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: only what was there when the form opened
  useLayoutEffect(() => {
    const kept = readKeptDraft(name)
    if (!kept) return
    put(merge(first, kept) as Values)
    setIsRestored(true)
  }, [])
  const isChanged = !isEqual(first, values)
  useKeptDraft(name, isChanged ? { before: first, after: values } : null)
  return {
    isChanged,
    isRestored,
    /** Forgets what was typed, once it is saved or given up. */
    forget: () => keepDraft(name, null),
    reset: () => {
      keepDraft(name, null)
      setIsRestored(false)
      put(first)
    },
  }
}
