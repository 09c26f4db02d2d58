import { subscribeToChanges, takeBack } from '@/core/records'
import { getAppState } from '@/core/state'
import { getCurrentUid, startAuth, subscribeToAuth } from '@/data/auth'
import { translate, translatePlural } from '@/i18n'
import { appVersion } from '@/shared/services/config'
import { eventBus } from '@/shared/services/eventBus'
import { appStorage } from '@/shared/services/settings'
import { showToast } from '@/shared/services/showToast'
import { followReached } from './silence/followReached'

const tidiedBy = 'contactsTidiedBy'

/** Keeps the address book and the crews of projects together; after an update it also joins sure doubles. */
async function tidyAddressBook(): Promise<void> {
  const { contacts, projects } = getAppState()
  if (!contacts.length) return
  const isUpdated = appStorage.get(tidiedBy) !== appVersion && contacts.length > 1
  const hasTypedCrew = projects.some(({ crew }) => crew?.some(({ contactId, name }) => !contactId && name))
  const hasNamelessClient = projects.some(({ client, productionContactId }) => !client && productionContactId)
  if (!isUpdated && !hasTypedCrew && !hasNamelessClient) return
  const { linkCrewToContacts, mergeSureDoubles, nameClients } = await import('@/core/contacts')
  if (isUpdated) {
    appStorage.set(tidiedBy, appVersion)
    const { count, changes } = await mergeSureDoubles()
    if (count > 0) {
      showToast({
        message: translatePlural('contacts.merge.allDone', count, {
          one: '{count} duplicate merged',
          other: '{count} duplicates merged',
        }),
        duration: 8000,
        action: { label: translate('common.undo', 'Undo'), onClick: () => takeBack(changes) },
      })
    }
  }
  linkCrewToContacts()
  nameClients()
}

/** Whoever was erased stays so, also when a device brings them back that was offline meanwhile. */
function keepErased(): void {
  const look = () => {
    const { contacts, preferences, projects } = getAppState()
    const erased = preferences.erasedContacts
    if (!erased) return
    const hasReturned =
      contacts.some(({ id }) => id in erased) ||
      projects.some(({ crew }) => crew?.some(({ contactId }) => contactId && contactId in erased))
    if (hasReturned) void import('@/core/erasure').then(({ eraseReturned }) => eraseReturned())
  }
  subscribeToChanges((_changes, { received }) => {
    if (received) look()
  })
  look()
}

/** Looks after people once the first screen stands: those in the address book, and those who want to connect. */
export default async function lookAfterPeople(): Promise<void> {
  eventBus.subscribe(
    'collab:connections-changed',
    () => void import('./crew/announceConnections').then((module) => module.announceConnections()),
  )
  keepErased()
  followReached()
  await tidyAddressBook()
  await startAuth()
  let told: string | null = null
  let isTellingOnline = false
  const tell = async () => {
    const uid = getCurrentUid()
    if (!uid || uid === told) return
    told = uid
    const { followProfile } = await import('./followProfile')
    followProfile(uid)
    if (isTellingOnline) return
    isTellingOnline = true // It follows whoever signs in later by itself.
    const { tellOnline } = await import('./crew/tellOnline')
    tellOnline()
  }
  subscribeToAuth(() => void tell())
  await tell()
}
