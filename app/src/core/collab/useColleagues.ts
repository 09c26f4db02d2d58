import { useMemo } from 'react'
import { useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { fetchConnections } from '@/data/crew-availability/services/connections'
import { askCollab } from './askCollab'

export interface Colleague {
  uid: string
  name: string
}

/** With whom the signed-in person is connected; undefined until that is known. */
export function useColleagues(): readonly Colleague[] | undefined {
  const uid = useCurrentUid()
  const { data } = useQuery({
    queryKey: ['crew-connections', uid],
    queryFn: () => askCollab(fetchConnections),
    enabled: !!uid,
  })
  return useMemo(
    () =>
      data?.flatMap(({ status, uid: other, displayName, email }) =>
        status === 'accepted' && other ? { uid: other, name: displayName || email } : [],
      ),
    [data],
  )
}
