import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { restore } from '@/shared/hooks/projects/projectActions'

/** A deleted project can still be opened, by a link or a way back; its edits would be lost with it. */
export function TrashNotice({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const isDeleted = useAppState(({ projects }) => !!projects.find(({ id }) => id === projectId)?.deletedAt)
  if (!isDeleted) return null
  return (
    <Notice
      tone="warning"
      className="m-4 mb-0"
      title={t('workspace.inTrash', 'This project is in the trash')}
      actions={
        <Button size="sm" onClick={() => restore([projectId])}>
          {t('workspace.restore', 'Restore')}
        </Button>
      }
    />
  )
}
