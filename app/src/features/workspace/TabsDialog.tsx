import { updateProject, useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { Button, Dialog, ToggleSwitch } from '@/shared/components'
import { useProjectTabs } from '@/shared/contexts/registries'
import './TabsDialog.css'

/** Without them a project could not be found or planned. */
const always = new Set(['general', 'gear-list'])

/** Which tabs a project shows. What stands in a hidden one stays. */
export function TabsDialog({ projectId, onClose }: { projectId: string; onClose: () => void }) {
  const { t } = useTranslation()
  const tabs = useProjectTabs()
  const hidden = useProject(projectId)?.hiddenTabs ?? []
  const toggle = (tab: string) =>
    updateProject(
      projectId,
      ({ hiddenTabs = [], ...project }) => ({
        ...project,
        hiddenTabs: hiddenTabs.includes(tab) ? hiddenTabs.filter((id) => id !== tab) : [...hiddenTabs, tab],
      }),
      { skipHistory: true, keepLastEdited: true },
    )
  return (
    <Dialog
      isOpen
      width={420}
      title={t('workspace.shownTabs.title', 'Choose tabs')}
      description={t('workspace.shownTabs.text', 'A hidden tab keeps all that stands in it.')}
      onClose={onClose}
      actions={
        <Button variant="primary" onClick={onClose}>
          {t('workspace.shownTabs.done', 'Done')}
        </Button>
      }
    >
      <ul className="shown-tabs">
        {tabs
          .filter(({ id }) => !always.has(id))
          .map(({ id, titleKey, title }) => (
            <li key={id}>
              <ToggleSwitch
                label={t(titleKey, title)}
                checked={!hidden.includes(id)}
                onChange={() => toggle(id)}
              />
            </li>
          ))}
      </ul>
    </Dialog>
  )
}
