import { useProjectAccess } from '@/core/collab'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'

/** Tells viewers before they try that only editors change the project. */
export function ReadOnlyNotice({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const { canEdit, role } = useProjectAccess(projectId)
  if (canEdit) return null
  return (
    <Notice className="m-4 mb-0" title={t('sharing.readOnly.title', 'You can read this project')}>
      {role === 'viewer'
        ? t('sharing.readOnly.viewer', 'Its owner decides who changes it.')
        : t(
            'sharing.readOnly.newer',
            'Somebody uses a newer version of Kelvora here. Reload the page to get it too.',
          )}
    </Notice>
  )
}
