import { useEffect, useState } from 'react'
import { useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import { fetchSharedRentalCatalogs, type SharedCatalogue } from '@/data/rental-houses/services/catalogues'
import { keyValueStore } from '@/shared/services/keyValueStore'

const none: readonly SharedCatalogue[] = []
const keyOf = (uid: string) => `sharedCatalogues.${uid}`

async function fetchAndKeep(uid: string): Promise<readonly SharedCatalogue[]> {
  const catalogues = await fetchSharedRentalCatalogs(await needBackendClient())
  // Only a page without a network needs the copy.
  keyValueStore.setItem(keyOf(uid), JSON.stringify(catalogues)).catch(() => {})
  return catalogues
}

/** Gear that colleagues show the signed-in person. Without a network it is what they showed last. */
export function useSharedCatalogues(): readonly SharedCatalogue[] {
  const uid = useCurrentUid()
  const [kept, setKept] = useState<{ uid: string; catalogues: readonly SharedCatalogue[] } | null>(null)
  useEffect(() => {
    if (!uid) return
    let isCurrent = true
    keyValueStore
      .getItem(keyOf(uid))
      .then((text) => isCurrent && text && setKept({ uid, catalogues: JSON.parse(text) }))
      .catch(() => {}) // The server has them too.
    return () => {
      isCurrent = false
    }
  }, [uid])
  const { data } = useQuery({
    queryKey: ['shared-catalogues', uid],
    queryFn: () => fetchAndKeep(uid ?? ''),
    enabled: !!uid,
  })
  return (uid && (data ?? (kept?.uid === uid ? kept.catalogues : undefined))) || none
}
