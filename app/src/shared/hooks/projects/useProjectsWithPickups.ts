/*
 * Passes each project through withCurrentAppointments, together with the address book, the rental
 * houses, the user's id and the translations. The result is memoised, so the whole list is worked
 * out again when one of these changes, and keeps its identity otherwise.
 */
import { useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { useRecords } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { withCurrentAppointments } from '@/data/rental'
import { useTranslation } from '@/i18n'
import type { Project } from '@/types'

/** Projects with the appointments for their gear as calendars show them. */
export function useProjectsWithPickups(projects: readonly Project[]): Project[] {
  const { t } = useTranslation()
  const contacts = useAddressBook()
  const rentalHouses = useRecords(userRentalHouses)
  const currentUserUid = useCurrentUid()
  return useMemo(
    () =>
      projects.map((project) =>
        withCurrentAppointments(project, { contacts, rentalHouses, currentUserUid, t }),
      ),
    [projects, contacts, rentalHouses, currentUserUid, t],
  )
}
