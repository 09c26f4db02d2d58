import { takeBack } from '@/core/records'
import { getAppState } from '@/core/state'
import { translate, translatePlural } from '@/i18n'
import { appVersion } from '@/shared/services/config'
import { appStorage } from '@/shared/services/settings'
import { showToast } from '@/shared/services/showToast'

const tidiedBy = 'contactsTidiedBy'

/** Keeps the address book and the crews of projects together; after an update it also joins sure doubles. */
export async function tidyAddressBook(): Promise<void> {
  const { contacts, projects } = getAppState()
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
