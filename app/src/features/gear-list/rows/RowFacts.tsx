/*
 * Gathers once what the rows of a gear list look up, and hands it down through three contexts: how
 * providers look, the exported rows and the comment counts. Each value is memoised on its own
 * inputs, because a new context value renders all its readers again. New comments thus leave the
 * readers of the provider look alone. The project comes from the surrounding gear list, so this
 * has to sit inside that context.
 */
import { toDay } from '@common/wallTime'
import { type ReactNode, useMemo } from 'react'
import { useProjectComments } from '@/core/collab/projectComments'
import { useAddressBook } from '@/core/contacts'
import { useAppState } from '@/core/state'
import { countOpenComments } from '@/data/collab/comments/threads'
import { projectProviderColors, resolveProviderDisplayName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { shortageLabel } from '@/shared/components/gearStateWords'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useDiffMarks } from '@/shared/hooks/projects/useDiffFilter'
import { formatDays } from '@/shared/utils/dayRuns'
import type { ProviderAssignment } from '@/types'
import { useGearList, useHolder, useHolderShallow } from '../gearListView'
import { makeProviderColors, ProviderLookContext } from '../providers/providerLook'
import { useGearClashes } from '../providers/useGearClashes'
import { useRequestLook } from '../providers/useRequestLook'
import { CommentCountsContext } from './commentCounts'
import { ExportedRowsContext, indexExportedRows } from './rowChange'

/** What all rows compare with: names of providers, comments, and the rows of the last export. All change rarely. */
export function RowFacts({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  const { id: projectId } = useGearList().holder
  const currentUserUid = useAuthContext().auth.user?.uid
  const contacts = useAddressBook()
  const rentalHouses = useAppState((state) => state.userRentalHouses)
  const crew = useHolder((project) => project?.crew)
  const temporaryCrew = useHolder((project) => project?.temporaryCrew)
  const embeddedContacts = useHolder((project) => project?.embeddedContacts)
  // As a flat list, which stays the same while edits leave the providers alone: no other row renders then.
  const colors = useHolderShallow((project) =>
    project ? [...projectProviderColors(project, currentUserUid)].flat() : [],
  )
  // Memoised as a function: a new identity here makes a new `look` further down, and with it a
  // render of whatever reads that context. Each value used to resolve a name therefore has to be
  // in the dependency list, or rows would go on showing old names.
  const nameOf = useMemo(
    () => (assignment: ProviderAssignment) =>
      resolveProviderDisplayName(assignment, {
        project: { crew, temporaryCrew, embeddedContacts },
        contacts,
        rentalHouses,
        currentUserUid,
        t,
      }),
    [crew, temporaryCrew, contacts, rentalHouses, currentUserUid, t, embeddedContacts],
  )
  const requestOf = useRequestLook(projectId)
  const { clashes, shortages } = useGearClashes(projectId)
  // Without any clash or shortage there is no function at all, and `look` then has no `clashOf`
  // key. An assignment without an owned item is looked up under the empty id.
  const clashOf = useMemo(
    () =>
      clashes.size || shortages.size
        ? ({ ownedGearItemId = '' }: ProviderAssignment) => {
            // A shortage wins: an item that is both short and booked twice gets the shortage text
            // alone.
            const short = shortages.get(ownedGearItemId)
            if (short) return shortageLabel(t, short)
            const clash = clashes.get(ownedGearItemId)
            return (
              clash &&
              t('provider.bookedTwice', 'Booked twice: {names}, {days}', {
                names: clash.others.join(', '),
                days: formatDays(clash.days.map(toDay)),
              })
            )
          }
        : undefined,
    [clashes, shortages, t],
  )
  const look = useMemo(() => {
    const byIdentity = new Map<string, string>()
    // Identity and colour alternate in the flat list, hence the step of two: ['a', 'red', 'b',
    // 'blue'] gives a → red at index 0 and b → blue at index 2.
    for (let index = 0; index < colors.length; index += 2)
      byIdentity.set(colors[index] as string, colors[index + 1] as string)
    return {
      nameOf,
      ...(requestOf && { requestOf }),
      ...(clashOf && { clashOf }),
      ...makeProviderColors(byIdentity, currentUserUid),
    }
  }, [nameOf, colors, currentUserUid, requestOf, clashOf])
  // A project that was never exported has no snapshot; the index then holds null for its rows, and
  // `useRowChange` reports nothing.
  const snapshot = useHolder((project) => project?.baseline?.snapshot)
  const exportedRows = useMemo(() => indexExportedRows(snapshot), [snapshot])
  const hasMarks = useDiffMarks()
  // Joined in a step of its own, so that switching the marks on or off does not walk through the
  // whole snapshot again.
  const exported = useMemo(() => ({ ...exportedRows, hasMarks }), [exportedRows, hasMarks])
  const { comments } = useProjectComments(projectId)
  const commentCounts = useMemo(() => countOpenComments(comments), [comments])
  return (
    <ProviderLookContext value={look}>
      <ExportedRowsContext value={exported}>
        <CommentCountsContext value={commentCounts}>{children}</CommentCountsContext>
      </ExportedRowsContext>
    </ProviderLookContext>
  )
}
