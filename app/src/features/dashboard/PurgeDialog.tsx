/*
 * Builds one warning from up to three parts and deletes the projects once it is confirmed. The
 * first part depends on this person's access: projects that they own and share vanish for others
 * too, projects that belong to somebody else are only left, and otherwise the plain loss is
 * described. What stays and whose gear is called off are added where they apply. Confirming
 * deletes one project after another and then closes the dialog.
 */
import { useState } from 'react'
import { getProjectAccess } from '@/core/collab'
import { nameOfMember, useProjectMembers, useProjectsWithOthers } from '@/core/collab/projectMembers'
import { useGearRequests } from '@/core/gear-requests'
import { findProject } from '@/core/projects'
import { getAppState } from '@/core/state'
import { mayBeCalledOff } from '@/data/gear-requests'
import { isOutlived } from '@/data/projectParts'
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'
import { useViewModelsContext } from '@/shared/contexts/appContexts'

/** Asks before projects are deleted for good, and says who else loses them. */
export default function PurgeDialog({ ids, onClose }: { ids: readonly string[]; onClose: () => void }) {
  const { t, tPlural } = useTranslation()
  const { handleDeletePermanently } = useViewModelsContext()
  const [isBusy, setIsBusy] = useState(false)
  // The title names a single project only; several are counted.
  const name = findProject(ids[0] ?? '')?.name || t('project.untitled', 'Untitled project')
  const access = ids.map(getProjectAccess)
  // `access` runs parallel to `ids`, so the index pairs each id with its access.
  const ended = useProjectsWithOthers(
    ids.filter((_, index) => access[index]?.isShared && access[index].isOwner),
  )
  const { data: members = [] } = useProjectMembers(ended[0] ?? '', ended.length === 1)
  const losers = members.filter(({ role }) => role !== 'owner').map(nameOfMember)
  // One member without a name makes this false, and an empty list makes it an empty string; both
  // fall back to “everybody who shares it”.
  const names = losers.every(Boolean) && losers.join(', ')
  // One owned or unshared project among them makes this false, so a mixed selection is still
  // warned of deletion.
  const isLeft = access.every(({ isShared, isOwner }) => isShared && !isOwner)
  const message =
    ended.length > 0
      ? t(
          'trash.purge.shared',
          'It also disappears for {names}, with its chat. Gear lists, documents, versions and automatic backups go with it. This can’t be undone.',
          { names: names || t('trash.purge.everybody', 'everybody who shares it') },
        )
      : isLeft
        ? t('trash.purge.leave', 'You leave it. The others go on planning it.')
        : t(
            'trash.purge.text',
            'Gear lists, documents, versions and automatic backups go with it. This can’t be undone.',
          )
  const outlived =
    !isLeft &&
    ids.some((id) => isOutlived(getAppState(), id)) &&
    t('trash.purge.stays', 'Signed contracts, worked hours and what is in the books stay.')
  const { own } = useGearRequests()
  const lenders = own.flatMap((request) =>
    ids.includes(request.project_id ?? '') && mayBeCalledOff(request) ? [request.owner_name ?? ''] : [],
  )
  // The set names a lender once, however many requests there are: A, B, A becomes “A, B”.
  const calledOff =
    !isLeft &&
    lenders.length > 0 &&
    t('trash.purge.gear', '{names} will hear that you don’t need their gear any more.', {
      names: [...new Set(lenders)].join(', '),
    })
  const purge = async () => {
    setIsBusy(true)
    // Each deletion is awaited before the next begins, and the dialog closes only after the last.
    for (const id of ids) await handleDeletePermanently(id)
    onClose()
  }
  return (
    <ConfirmDialog
      isOpen
      isDestructive
      busy={isBusy}
      title={tPlural(
        'trash.purge.title',
        ids.length,
        { one: 'Delete {name} permanently?', other: 'Delete {count} projects permanently?' },
        { name },
      )}
      message={[message, outlived, calledOff].filter(Boolean).join(' ')}
      confirmText={t('trash.delete', 'Delete permanently')}
      onConfirm={() => void purge()}
      onCancel={onClose}
    />
  )
}
