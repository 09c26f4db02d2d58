import { getAddressBook } from '@/core/contacts'
import { getRecords } from '@/core/records'
import { getCurrentUid } from '@/data/auth'
import type { ProviderNameContext } from '@/data/projects'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { translate } from '@/i18n'

/** What screens know when they name whoever supplies gear. */
export const providerNames = (): Omit<ProviderNameContext, 'project'> => ({
  contacts: getAddressBook(),
  rentalHouses: getRecords(userRentalHouses),
  currentUserUid: getCurrentUid(),
  t: translate,
})
