import { useMemo } from 'react'
import { useAppState, usePlannerPreferences } from '@/core/state'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { exportedFileName } from '@/shared/utils/formatExportFilename'
import { resolveProviderDisplayName } from '@/shared/utils/project/providers'
import type { Project } from '@/types'

/** What every exported file needs to know beyond the project: who supplies gear, and how files are named. */
export function useExportSources() {
  const { t } = useTranslation()
  const preferences = usePlannerPreferences()
  const contacts = useAppState((state) => state.contacts)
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
    /** A copy whose rows name their suppliers as text, for formats that know no records. */
    nameProviders: (project: Project): Project => ({
      ...project,
      categories: project.categories.map((category) => ({
        ...category,
        items: category.items.map((item) => {
          const names = item.providerAssignments?.map((assignment) =>
            resolveProviderDisplayName(assignment, { ...providerNames, project, t }),
          )
          return { ...item, provider: item.provider || names?.join(', ') }
        }),
      })),
    }),
  }
}
