/*
 * Lets somebody choose the template of a day, manage the templates themselves, and name a folder
 * on the drives to put everything in. The choice and the subfolder go straight into the records;
 * what comes back through offload decides which radio is checked, what the side card shows and
 * whether Next is enabled. The state held here is just what the dialog edits. A template saved
 * there goes through choose, so it becomes the template of this day as well.
 */
import { Copy, FileDown, HardDriveDownload, Pencil, Plus, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { updateDataProject, updateShootingDay } from '@/core/data-management'
import { parseTargetSubfolder } from '@/data/folder-templates'
import type { FolderTemplate } from '@/data/records/folderTemplates'
import { useTranslation } from '@/i18n'
import { Button, FileInput, Menu, TextField } from '@/shared/components'
import { ActionsOnFirstPress } from '@/shared/components/OnFirstPress'
import { useLastTemplate } from '../day/useNewDay'
import { StepLayout } from '../wizard/StepLayout'
import type { StepProps } from '../wizard/stepProps'
import { OnEachDrive } from './OnEachDrive'
import { TemplateDialog } from './TemplateDialog'
import { useTemplateName } from './templateNames'
import { useTemplateFiles } from './useTemplateFiles'
import './FolderStep.css'

/** The step that chooses the folders of a day. */
export function FolderStep({ offload, goTo }: StepProps) {
  const { t } = useTranslation()
  const nameOf = useTemplateName()
  const { dataProject, day, templates, template, folders } = offload
  const [, setLastTemplate] = useLastTemplate()
  // Null keeps the dialog closed. An entry with an id is looked up in templates again at each
  // render, so the dialog gets the current record; a new one or a copy has no id, matches nothing
  // there and is passed as it is.
  const [edited, setEdited] = useState<Partial<FolderTemplate> | null>(null)
  // The Import button opens the file picker by clicking this input, so the ref has to reach the
  // input element itself.
  const fileInput = useRef<HTMLInputElement>(null)

  // Writes the id to three places: the last template, the default of the production, and the day.
  // The radios, the dialog and useTemplateFiles share it, so they can't differ in what a choice
  // changes.
  const choose = (templateId: string) => {
    setLastTemplate(templateId)
    updateDataProject(dataProject.id, { defaultTemplateId: templateId })
    updateShootingDay(day.id, { templateId })
  }
  const files = useTemplateFiles(choose)
  // Leaves out the id and builtIn, which makes the dialog treat it as a new template and leaves
  // the original alone. The tree is the original's own array, so an edit must build a new one
  // instead of changing it.
  const copyOf = (original: FolderTemplate): Partial<FolderTemplate> => ({
    name: t('dataManagement.templates.copyName', '{name} (copy)', { name: nameOf(original) }),
    description: original.description,
    tree: original.tree,
  })
  // A built-in template can be duplicated and exported, but not edited or deleted: for those two,
  // the list holds false where the item would be.
  const menuOf = (entry: FolderTemplate) => [
    !entry.builtIn && {
      label: t('dataManagement.templates.edit', 'Edit'),
      icon: Pencil,
      onSelect: () => setEdited(entry),
    },
    {
      label: t('dataManagement.templates.duplicate', 'Duplicate and edit'),
      icon: Copy,
      onSelect: () => setEdited(copyOf(entry)),
    },
    {
      label: t('dataManagement.templates.export', 'Save as a file'),
      icon: FileDown,
      onSelect: () => void files.save(entry, nameOf(entry)),
    },
    !entry.builtIn && {
      label: t('dataManagement.templates.delete', 'Delete'),
      icon: Trash2,
      danger: true,
      onSelect: () => files.remove(entry),
    },
  ]
  // The field needs a string, so null is shown as an empty text; an emptied field is stored as
  // null again.
  const subfolder = day.targetSubfolder ?? ''
  // Just the verdict is used and the parsed folders are dropped, so these fixed values reach no
  // drive. A fault shows at the field but doesn't hold back the text, which is stored with each
  // change; Next depends on folders.ok.
  const hasSubfolderFault = !parseTargetSubfolder(subfolder, {
    date: '260101',
    shootDay: '01',
    projectName: 'A',
  }).ok

  return (
    <StepLayout side={<OnEachDrive offload={offload} />}>
      <section className="ui-card folder-step">
        <h2>{t('dataManagement.templates.heading', 'Template')}</h2>
        <div role="radiogroup" aria-label={t('dataManagement.templates.heading', 'Template')}>
          {templates.map((entry) => (
            <div key={entry.id} className="template-row">
              <label>
                <input
                  type="radio"
                  name="folder-template"
                  checked={entry.id === template?.id}
                  onChange={() => choose(entry.id)}
                />
                <span className="clip">{nameOf(entry)}</span>
              </label>
              <ActionsOnFirstPress
                label={t('dataManagement.templates.actions', 'Actions for {name}', { name: nameOf(entry) })}
              >
                {(trigger) => <Menu defaultOpen trigger={trigger} items={menuOf(entry)} />}
              </ActionsOnFirstPress>
            </div>
          ))}
        </div>
        <div className="line template-actions">
          <Button
            icon={Plus}
            onClick={() =>
              setEdited({ tree: [{ name: '{{projectName}}', children: [{ name: '{{date}}' }] }] })
            }
          >
            {t('dataManagement.editor.new', 'New template')}
          </Button>
          <Button icon={HardDriveDownload} onClick={() => fileInput.current?.click()}>
            {t('dataManagement.templates.import', 'Import')}
          </Button>
          <FileInput
            ref={fileInput}
            label={t('dataManagement.templates.import', 'Import')}
            accept=".json,application/json"
            onChoose={(file) => void files.read(file)}
          />
        </div>
        <TextField
          label={t('dataManagement.folders.target', 'Inside this folder of each drive (optional)')}
          placeholder="2026/{{projectName}}"
          value={subfolder}
          error={
            hasSubfolderFault &&
            t('dataManagement.folders.targetFault', 'Write folder names with a slash between them.')
          }
          onChange={(path) => updateShootingDay(day.id, { targetSubfolder: path || null })}
        />
        <footer>
          <span className="grow" />
          <Button variant="primary" disabled={!folders?.ok} onClick={() => goTo('review')}>
            {t('dataManagement.next', 'Next')}
          </Button>
        </footer>
      </section>
      {edited && (
        <TemplateDialog
          template={templates.find(({ id }) => id === edited.id) ?? edited}
          day={day}
          projectName={dataProject.name}
          onSaved={choose}
          onClose={() => setEdited(null)}
        />
      )}
    </StepLayout>
  )
}
