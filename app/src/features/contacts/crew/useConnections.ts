import { useEffect } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import { changeShareSettings } from '@/core/collab/shareSettings'
import { connectionsQuery } from '@/core/collab/useColleagues'
import { addContact, getContacts, updateContact } from '@/core/contacts'
import { useMutation, useQuery } from '@/core/query'
import { useRecords } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { emailsOf, plainEmail, withReach } from '@/data/contacts'
import {
  answerConnection,
  askToConnect,
  type CrewConnection,
  endConnection,
} from '@/data/crew-availability/services/connections'
import { shareSettings } from '@/data/records/shareSettings'
import { useInitialLoad } from '@/shared/hooks/storage/useInitialLoad'
import { eventBus } from '@/shared/services/eventBus'
import { stableId } from '@/shared/utils/stableId'

const none: readonly CrewConnection[] = []

/** Gives each connected person a contact, by which the board knows them. */
function linkContacts(connections: readonly CrewConnection[]) {
  const contacts = getContacts()
  for (const { status, uid, email, displayName, photoURL } of connections) {
    if (status !== 'accepted' || !uid || contacts.some((contact) => contact.linked_user_id === uid)) continue
    const known = contacts.find(
      (contact) =>
        !contact.linked_user_id && emailsOf(contact).some((own) => plainEmail(own) === plainEmail(email)),
    )
    if (known) updateContact(known.id, { linked_user_id: uid })
    else {
      addContact({
        id: stableId(`connection:${uid}`), // Two devices make the same contact.
        name: displayName || email,
        type: 'person',
        ...withReach([email], []),
        photoUrl: photoURL,
        linked_user_id: uid,
      })
    }
  }
}

/** With whom the person at this device is connected, who asks, and what each of them may see. */
export function useConnections() {
  const uid = useCurrentUid()
  const query = connectionsQuery(uid)
  const { queryKey } = query
  const { data, isLoading, isError, refetch } = useQuery(query)
  useEffect(() => eventBus.subscribe('collab:connections-changed', () => void refetch()), [refetch])
  const connections = data ?? none
  // A new device has no contacts yet: writing now would make everybody twice.
  const { isLoading: isFirstLoad } = useInitialLoad('contacts')
  useEffect(() => {
    if (!isFirstLoad) linkContacts(connections)
  }, [isFirstLoad, connections])
  const shared = useRecords(shareSettings)
  const invalidateQueries = [queryKey, ['crew-availability', uid], ['shared-catalogues', uid]]
  return {
    uid,
    connections,
    isLoading,
    isError,
    refetch,
    ask: useMutation({
      mutationFn: (email: string) => askCollab((client) => askToConnect(client, email)),
      invalidateQueries,
    }),
    answer: useMutation({
      mutationFn: ({ id, accepts }: { id: string; accepts: boolean }) =>
        askCollab((client) => answerConnection(client, id, accepts)),
      invalidateQueries,
    }),
    end: useMutation({
      mutationFn: (id: string) => askCollab((client) => endConnection(client, id)),
      invalidateQueries,
    }),
    /** What somebody sees of the user. */
    shownTo: (other: string) =>
      shared.find((row) => row.connected_user_id === other && row.owner_user_id === uid),
    show: (other: string, switches: Parameters<typeof changeShareSettings>[2]) => {
      if (uid) changeShareSettings(uid, other, switches)
    },
  }
}

export type Connections = ReturnType<typeof useConnections>
