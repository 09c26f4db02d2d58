import { subscribeToChanges, whenCaughtUp } from '@/core/records'
import { getAppState } from '@/core/state'
import { getCurrentUid, startAuth, subscribeToAuth } from '@/data/auth'
import { appVersion } from '@/shared/services/config'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import { appStorage } from '@/shared/services/settings'
import { followReached } from './silence/followReached'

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

const textsForgottenBy = 'bankTextsForgottenBy'

/** Payments are many, so they are looked through once after each update. */
async function forgetBankTexts(): Promise<void> {
  if (!getAppState().bankAccounts.length || appStorage.get(textsForgottenBy) === appVersion) return
  await whenCaughtUp()
  const erasure = await import('@/core/erasure')
  await erasure.forgetBankTexts()
  appStorage.set(textsForgottenBy, appVersion)
}

/** Looks after people once the first screen stands: those in the address book, and those who want to connect. */
export default async function lookAfterPeople(): Promise<void> {
  eventBus.subscribe(
    'collab:connections-changed',
    () => void import('./crew/announceConnections').then((module) => module.announceConnections()),
  )
  keepErased()
  followReached()
  void forgetBankTexts().catch((error: unknown) =>
    reportWarn({ message: 'Old payments may still name somebody', error, source: 'forgetBankTexts' }),
  )
  if (getAppState().contacts.length) {
    const { tidyAddressBook } = await import('./tidyAddressBook')
    await tidyAddressBook()
  }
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
