import { useEffect, useMemo, useState } from 'react'
import { pairKey, separateContactsKey } from '@/core/contacts'
import { type DuplicatePair, findDuplicatesInSteps } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { throughSteps } from '@/shared/utils/inSlices'
import { whenIdle } from '@/shared/utils/whenIdle'

const none: readonly DuplicatePair[] = []

export interface LikelyDoubles {
  pairs: readonly DuplicatePair[]
  /** Everybody who is in one of the pairs. */
  ids: ReadonlySet<string>
  keepApart: (pair: DuplicatePair) => void
}

/** Pairs that are probably one person, found while the page has nothing else to do. */
export function useLikelyDoubles(contacts: readonly Contact[]): LikelyDoubles {
  const [found, setFound] = useState(none)
  /** Pairs that somebody has called two people. */
  const [separate, setSeparate] = usePersistedState<readonly string[]>(separateContactsKey, [])
  useEffect(() => {
    const looking = new AbortController()
    const cancel = whenIdle(() => {
      throughSteps(findDuplicatesInSteps(contacts), looking.signal).then(setFound, () => {}) // An aborted search makes room for another one.
    })
    return () => {
      cancel()
      looking.abort()
    }
  }, [contacts])

  const pairs = useMemo(() => {
    const left = new Set(contacts.map(({ id }) => id))
    const apart = new Set(separate)
    return found.filter(
      (pair) =>
        left.has(pair.contactA.id) &&
        left.has(pair.contactB.id) &&
        !apart.has(pairKey(pair.contactA, pair.contactB)),
    )
  }, [found, separate, contacts])
  const ids = useMemo(
    () => new Set(pairs.flatMap(({ contactA, contactB }) => [contactA.id, contactB.id])),
    [pairs],
  )
  return {
    pairs,
    ids,
    keepApart: (pair: DuplicatePair) =>
      setSeparate((before) => [...before, pairKey(pair.contactA, pair.contactB)]),
  }
}
