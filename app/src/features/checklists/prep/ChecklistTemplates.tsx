/*
 * Connects the template library to a project's checklist through TemplatesDialog. Using a template
 * sends its lines to the list, minus those that splitSuggestions finds there already; saving goes
 * the other way and makes a template of the current items. The kind decides which half of the
 * library is offered and is stored with what is saved.
 */
import { splitSuggestions } from '@/data/checklists'
import type { ChecklistTemplate } from '@/data/records/checklistTemplates'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { useChecklistTemplates } from '../useChecklistTemplates'
import { TemplatesDialog } from './TemplatesDialog'
import type { ChecklistKind, PrepChecklistState } from './usePrepChecklist'

interface ChecklistTemplatesProps {
  kind: ChecklistKind
  tasks: PrepChecklistState
  onClose: () => void
}

/** Templates for the tasks before a shoot or after it; only what is not on the list yet is added. */
export function ChecklistTemplates({ kind, tasks, onClose }: ChecklistTemplatesProps) {
  const { t, tPlural } = useTranslation()
  const library = useChecklistTemplates()
  const { items } = tasks
  const apply = ({ id, name, items: lines }: ChecklistTemplate) => {
    // The lines are compared with what tasks.current() returns at the moment of the press, not
    // with the items of the last render. Lines without notes get an empty text, so both sides have
    // the same shape.
    const { suggestions } = splitSuggestions(
      lines.map(({ label, notes = '', category }) => ({ label, notes, category })),
      tasks.current(),
    )
    // The template's id goes along with its lines. When nothing is left to add, the list stays
    // untouched and a toast says why.
    if (suggestions.length) tasks.add(suggestions, id)
    else {
      showToast({
        message: t('checklists.templates.allThere', 'All tasks of {name} are on the list.', { name }),
      })
    }
  }
  // Reaches the dialog only while the list has items, so an empty list cannot be saved as a
  // template.
  const save = (name: string) => {
    library.saveFromItems(name, kind, items)
    showToast({
      type: 'success',
      message: tPlural('checklists.templates.saved', items.length, {
        one: '{count} task saved as a template',
        other: '{count} tasks saved as a template',
      }),
    })
  }
  return (
    <TemplatesDialog
      library={library}
      templates={kind === 'prep' ? library.prepTemplates : library.returnTemplates}
      onUse={apply}
      onSaveCurrent={items.length ? save : undefined}
      onClose={onClose}
    />
  )
}
