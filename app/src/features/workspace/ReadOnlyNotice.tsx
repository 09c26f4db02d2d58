import { ClipboardPen } from 'lucide-react'
import { useProjectAccess } from '@/core/collab'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { openRequests } from '@/shared/services/talkState'

/** Tells viewers before they try that only editors change the project. */
export function ReadOnlyNotice({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const { canEdit, role } = useProjectAccess(projectId)
  if (canEdit) return null
  return (
    <Notice
      className="m-4 mb-0 max-md:mb-2"
      title={t('sharing.readOnly.title', 'You can read this project')}
      actions={
        role === 'viewer' && (
          <Button size="sm" icon={ClipboardPen} onClick={() => openRequests({ projectId })}>
            {t('changeRequests.ask', 'Ask for a change')}
          </Button>
        )
      }
    >
      {role === 'viewer'
        ? t('sharing.readOnly.viewer', 'Its owner decides who changes it.')
        : t(
            'sharing.readOnly.newer',
            'Somebody uses a newer version of Kelvora here. Reload the page to get it too.',
          )}
    </Notice>
  )
}
