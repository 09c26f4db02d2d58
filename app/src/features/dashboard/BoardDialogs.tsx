import { useState } from 'react'
import { getProjectAccess } from '@/core/collab'
import { nameOfMember, useProjectMembers } from '@/core/collab/projectMembers'
import { findProject, updateProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { ConfirmDialog, PromptModal } from '@/shared/components'
import { SaveTemplateDialog } from '@/shared/components/projects/SaveTemplateDialog'
import { useViewModelsContext } from '@/shared/contexts/appContexts'
import { moveTo } from '@/shared/hooks/projects/projectActions'
import { useFolders } from '@/shared/hooks/projects/useFolders'
import { type BoardDialog, useBoard } from './boardContext'

/** The small questions of the board, one at a time. */
export default function BoardDialogs({ dialog }: { dialog: BoardDialog }) {
  const { t } = useTranslation()
  const { openDialog } = useBoard()
  const { addFolder, renameFolder } = useFolders()
  const close = () => openDialog(null)
  const save = (action: (text: string) => void) => (text: string) => {
    close()
    action(text)
  }

  switch (dialog.kind) {
    case 'rename':
      return (
        <PromptModal
          isOpen
          title={t('dashboard.rename.title', 'Rename project')}
          label={t('dashboard.form.name', 'Name')}
          initialValue={findProject(dialog.id)?.name}
          onCancel={close}
          onConfirm={save((name) => {
            updateProject(dialog.id, (project) => ({ ...project, name }), { skipHistory: true })
          })}
        />
      )
    case 'template':
      return <SaveTemplateDialog projectId={dialog.id} onClose={close} />
    case 'new-folder':
      return (
        <PromptModal
          isOpen
          title={t('dashboard.folder.new', 'New folder')}
          label={t('dashboard.form.name', 'Name')}
          confirmText={t('dashboard.folder.create', 'Create folder')}
          onCancel={close}
          onConfirm={save((name) => {
            const id = addFolder(name)
            if (id && dialog.ids.length) moveTo(dialog.ids, id)
          })}
        />
      )
    case 'rename-folder':
      return (
        <PromptModal
          isOpen
          title={t('dashboard.folder.rename', 'Rename folder')}
          label={t('dashboard.form.name', 'Name')}
          initialValue={dialog.folder.name}
          onCancel={close}
          onConfirm={save((name) => renameFolder(dialog.folder.id, name))}
        />
      )
    case 'purge':
      return <PurgeDialog ids={dialog.ids} onClose={close} />
  }
}

function PurgeDialog({ ids, onClose }: { ids: readonly string[]; onClose: () => void }) {
  const { t, tPlural } = useTranslation()
  const { handleDeletePermanently } = useViewModelsContext()
  const [isBusy, setIsBusy] = useState(false)
  const name = findProject(ids[0] ?? '')?.name || t('project.untitled', 'Untitled project')
  const access = ids.map(getProjectAccess)
  const ended = ids.filter((_, index) => access[index]?.isShared && access[index].isOwner)
  const { data: members = [] } = useProjectMembers(ended[0] ?? '', ended.length === 1)
  const losers = members.filter(({ role }) => role !== 'owner').map(nameOfMember)
  const names = losers.every(Boolean) && losers.join(', ')
  const purge = async () => {
    setIsBusy(true)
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
      message={
        ended.length > 0
          ? t(
              'trash.purge.shared',
              'It also disappears for {names}, with its chat. Gear lists, versions and automatic backups go with it. This can’t be undone.',
              { names: names || t('trash.purge.everybody', 'everybody who shares it') },
            )
          : access.every(({ isShared }) => isShared)
            ? t('trash.purge.leave', 'You leave it. The others go on planning it.')
            : t(
                'trash.purge.text',
                'Gear lists, versions and automatic backups go with it. This can’t be undone.',
              )
      }
      confirmText={t('trash.delete', 'Delete permanently')}
      onConfirm={() => void purge()}
      onCancel={onClose}
    />
  )
}
