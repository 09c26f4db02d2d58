import { type ReactNode, useMemo } from 'react'
import { useAppState } from '@/core/state'
import { resolveProviderDisplayName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import type { ProviderAssignment } from '@/types'
import { ProviderNameContext } from '../providers/providerLook'
import { ExportedRowsContext, indexExportedRows } from './rowChange'

/** What all rows compare with: names of providers, and the rows of the last export. Both change rarely. */
export function RowFacts({ projectId, children }: { projectId: string; children: ReactNode }) {
  const { t } = useTranslation()
  const currentUserUid = useAuthContext().auth.user?.uid
  const contacts = useAppState((state) => state.contacts)
  const rentalHouses = useAppState((state) => state.userRentalHouses)
  const crew = useAppState(({ projects }) => projects.find(({ id }) => id === projectId)?.crew)
  const temporaryCrew = useAppState(
    ({ projects }) => projects.find(({ id }) => id === projectId)?.temporaryCrew,
  )
  const nameOf = useMemo(
    () => (assignment: ProviderAssignment) =>
      resolveProviderDisplayName(assignment, {
        project: { crew, temporaryCrew },
        contacts,
        rentalHouses,
        currentUserUid,
        t,
      }),
    [crew, temporaryCrew, contacts, rentalHouses, currentUserUid, t],
  )
  const snapshot = useAppState(
    ({ projects }) => projects.find(({ id }) => id === projectId)?.baseline?.snapshot,
  )
  const exported = useMemo(() => indexExportedRows(snapshot), [snapshot])
  return (
    <ProviderNameContext value={nameOf}>
      <ExportedRowsContext value={exported}>{children}</ExportedRowsContext>
    </ProviderNameContext>
  )
}
