import { useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { useAppState, usePlannerPreferences } from '@/core/state'
import {
  alternativeText,
  categoryDisplayName,
  detailsOf,
  isCanceled,
  providersText,
  refusalText,
} from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { exportedFileName } from '@/shared/utils/formatExportFilename'
import type { Category, Project } from '@/types'

/** What every exported file needs to know beyond the project: who supplies gear, and how files are named. */
export function useExportSources() {
  const { t } = useTranslation()
  const preferences = usePlannerPreferences()
  const contacts = useAddressBook()
  const rentalHouses = useAppState((state) => state.userRentalHouses)
  const currentUserUid = useAuthContext().auth.user?.uid
  const providerNames = useMemo(
    () => ({ contacts, rentalHouses, currentUserUid }),
    [contacts, rentalHouses, currentUserUid],
  )

  return {
    preferences,
    providerNames,
    fileNameOf: (project: Pick<Project, 'name'>) =>
      exportedFileName(preferences.defaultFilenameFormat, project),
    /** A copy for formats that know no records: all names as on screen, and what details tell in the notes. */
    forTable: (project: Project): Project => {
      const inWords = (category: Category): Category => ({
        ...category,
        name: categoryDisplayName(t, category.name),
        items: category.items.map((item) => ({
          ...item,
          provider: item.provider || providersText(item, { ...providerNames, project, t }),
          // Nobody shall pack a canceled or refused item because a table has no column for that.
          notes: [
            isCanceled(item) && t('status.canceled', 'Canceled'),
            refusalText(item, { ...providerNames, project, t }),
            detailsOf(t, item),
            item.notes,
            alternativeText(item) &&
              t('items.alternative.line', 'Alternative: {text}', { text: alternativeText(item) }),
          ]
            .filter(Boolean)
            .join(', '),
        })),
      })
      return {
        ...project,
        categories: project.categories.map(inWords),
        temporaryGear: project.temporaryGear.map(inWords),
      }
    },
  }
}
