import { findProject, updateProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { PromptModal } from '@/shared/components'
import { SaveTemplateDialog } from '@/shared/components/projects/SaveTemplateDialog'
import { moveTo } from '@/shared/hooks/projects/projectActions'
import { useFolders } from '@/shared/hooks/projects/useFolders'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { type BoardDialog, useBoard } from './boardContext'

// Asks the server who shares a project, for which nothing else here needs it.
const PurgeDialog = lazyWithRetry(() => import('./PurgeDialog'), { componentName: 'PurgeDialog' })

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
