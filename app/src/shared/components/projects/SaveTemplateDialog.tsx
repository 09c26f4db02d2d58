import { findProject, saveAsTemplate } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { PromptModal } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'

/** Keeps a project's set-up under a name for new projects. */
export function SaveTemplateDialog({ projectId, onClose }: { projectId: string; onClose: () => void }) {
  const { t } = useTranslation()
  const save = (name: string) => {
    onClose()
    if (saveAsTemplate(projectId, name)) {
      showToast({
        type: 'success',
        message: t('dashboard.template.saved', '{name} saved as a template', { name }),
      })
    }
  }
  return (
    <PromptModal
      isOpen
      title={t('dashboard.template.title', 'Save as template')}
      message={t(
        'dashboard.template.text',
        'Keeps the gear list, cameras and requirements for new projects, without client and dates.',
      )}
      label={t('dashboard.form.name', 'Name')}
      initialValue={findProject(projectId)?.name}
      onCancel={onClose}
      onConfirm={save}
    />
  )
}
