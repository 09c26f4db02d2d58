import { useMemo } from 'react'
import { useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { askOrRecall } from '@/data/collab/lastAnswers'
import { fetchConnections } from '@/data/crew-availability/services/connections'
import { askCollab } from './askCollab'

export interface Colleague {
  uid: string
  name: string
  email: string
  photoURL: string | null
}

/** With whom somebody is connected, or wants to be; without a network as the device last knew it. */
export const connectionsQuery = (uid: string | null) => ({
  queryKey: ['crew-connections', uid],
  queryFn: () => askOrRecall(`connections.${uid}`, () => askCollab(fetchConnections)),
  enabled: !!uid,
})

/** The people with whom the signed-in person is connected; undefined until that is known. */
export function useColleagues(isNeeded = true): readonly Colleague[] | undefined {
  const uid = useCurrentUid()
  const { data } = useQuery(connectionsQuery(isNeeded ? uid : null))
  return useMemo(
    () =>
      data?.flatMap(({ status, uid: other, displayName, email, photoURL }) =>
        status === 'accepted' && other ? { uid: other, name: displayName || email, email, photoURL } : [],
      ),
    [data],
  )
}
