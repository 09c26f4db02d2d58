/*
 * Edits a template in a draft, with the folders it would give on this day beside it. Each change
 * in the tree editor goes into the draft, and the preview is built from that draft again at each
 * render, so it shows edits that aren't saved yet. Saving stores the template and hands its id to
 * onSaved.
 */
import { saveFolderTemplate } from '@/core/data-management'
import { buildDayFolders, templateLimits, validateFolderTemplate } from '@/data/folder-templates'
import type { FolderTemplate } from '@/data/records/folderTemplates'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { FolderIssues } from './FolderIssues'
import { FolderTreePreview } from './FolderTreePreview'
import { TreeEditor } from './TreeEditor'
import './TemplateDialog.css'

interface TemplateDialogProps {
  /** A template without an id is a new one. */
  template: Partial<FolderTemplate>
  /**
   * Day and project name serve the preview; neither is saved with the template.
   */
  day: ShootingDay
  projectName: string
  onSaved: (id: string) => void
  onClose: () => void
}

/** A template beside what it gives on this day. */
export function TemplateDialog({ template, day, projectName, onSaved, onClose }: TemplateDialogProps) {
  const { t } = useTranslation()
  // The template is spread last, so its values win and the empty ones fill what a new template
  // lacks.
  const form = useDraft(
    { name: '', description: '', tree: [], ...template },
    {
      name: 'folderTemplate',
      // A fault is a text, and false means none.
      check: (values) => {
        // The validator takes a whole record, so a new template gets an id and dates here just for
        // the check. The values come last and replace them where a template has its own.
        const verdict = validateFolderTemplate({
          id: 'new',
          createdAt: '',
          updatedAt: '',
          ...values,
        })
        // Measured without the spaces around it, so a name of nothing but spaces counts as
        // missing.
        const isNamed = Boolean(values.name.trim()) && values.name.trim().length <= templateLimits.longestName
        // The verdict is about the whole record, so the tree is blamed only once the name is in
        // order.
        return {
          name:
            !isNamed &&
            t('dataManagement.editor.nameFault', 'Write a name of up to {count} characters.', {
              count: templateLimits.longestName,
            }),
          tree:
            isNamed &&
            !verdict.ok &&
            t('dataManagement.editor.treeFault', 'A template has up to 500 folders in 12 levels.'),
        }
      },
      // A new template's id is known only from what saveFolderTemplate returns, so onSaved has to
      // come after it.
      save: (_, whole) => onSaved(saveFolderTemplate(whole).id),
    },
  )
  const { tree } = form.values
  // Depends on the day and the project name, so issues here are shown but don't enter the check
  // above.
  const result = buildDayFolders(tree, day, projectName)
  const preview = t('dataManagement.editor.preview', 'On day {number}', { number: day.shootDayNumber })
  return (
    <FormDialog
      form={form}
      title={
        template.id
          ? t('dataManagement.editor.edit', 'Edit template')
          : t('dataManagement.editor.new', 'New template')
      }
      width={880}
      onClose={onClose}
    >
      <TextField
        label={t('dataManagement.editor.templateName', 'Name')}
        maxLength={templateLimits.longestName}
        {...form.field('name')}
      />
      <div className="template-editor">
        <div>
          <TreeEditor tree={tree} onChange={(next) => form.set({ tree: next })} />
          {form.faults.tree && <p className="ui-field-error">{form.faults.tree}</p>}
        </div>
        <div className="template-preview">
          <h3>{preview}</h3>
          {result.ok ? (
            <FolderTreePreview tree={result.tree} label={preview} />
          ) : (
            <FolderIssues issues={result.issues} />
          )}
        </div>
      </div>
    </FormDialog>
  )
}
