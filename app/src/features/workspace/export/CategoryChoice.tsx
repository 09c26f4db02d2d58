/*
 * Lets the person pick departments and single categories for the export. Both sets of checkboxes
 * work on one set of hidden category ids owned by the parent, so a change in one shows in the
 * other. A department has no state of its own; its mark is worked out from its categories.
 */
import { categoryDisplayName, listSections, nameWithDays, sectionName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Checkbox } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import type { Category, Project } from '@/types'
import type { HiddenCategories } from './gearListPart'
import './SupplierChoice.css'

/**
 * The set holds what is left out, not what is shown. An empty set therefore means the whole list,
 * and a category not yet known to it counts as shown.
 */
interface CategoryChoiceProps {
  project: Project
  hidden: HiddenCategories
  onChange: (hidden: HiddenCategories) => void
}

const countItems = (categories: readonly Category[]) =>
  categories.reduce((sum, { items }) => sum + items.length, 0)

/** Which departments the document lists, and which of their categories: the gaffer gets the lights. */
export function CategoryChoice({ project, hidden, onChange }: CategoryChoiceProps) {
  const { t } = useTranslation()
  const sections = listSections(project)
  const all = sections.flatMap(({ categories }) => categories)
  // Works on a copy, as the set belongs to the parent, and React would take the same set for no
  // change.
  const toggle = (categories: readonly Category[], isShown: boolean) => {
    const next = new Set(hidden)
    for (const { id } of categories) isShown ? next.delete(id) : next.add(id)
    onChange(next)
  }
  const isAll = hidden.size === 0
  // With fewer than two categories there is nothing to choose between.
  if (all.length < 2) return null
  const allOrNone = (
    <button
      type="button"
      className="ui-button link sm all"
      onClick={() => onChange(new Set(isAll ? all.map(({ id }) => id) : []))}
    >
      {isAll ? t('workspace.export.none', 'None') : t('workspace.export.all', 'All')}
    </button>
  )
  // The list of categories starts open if something is hidden and there are no departments above
  // to show it. With departments, a half-ticked box already tells.
  return (
    <>
      {sections.length > 1 && (
        <fieldset className="export-choice">
          <legend>{t('workspace.export.departments', 'Departments')}</legend>
          {allOrNone}
          {sections.map(({ section, categories }) => {
            // Of three categories with one hidden, shown is 2: the box is neither ticked nor empty
            // but indeterminate. With 3 it is ticked, with 0 empty.
            const shown = categories.filter(({ id }) => !hidden.has(id)).length
            return (
              <Checkbox
                key={section}
                checked={shown === categories.length}
                indeterminate={shown > 0 && shown < categories.length}
                onChange={(isShown) => toggle(categories, isShown)}
              >
                {sectionName(t, section)} <small className="muted">{countItems(categories)}</small>
              </Checkbox>
            )
          })}
        </fieldset>
      )}
      <Fold
        title={t('workspace.export.categories', 'Categories')}
        isOpen={hidden.size > 0 && sections.length < 2}
      >
        <fieldset className="export-choice" aria-label={t('workspace.export.categories', 'Categories')}>
          {all.map((category) => (
            <Checkbox
              key={category.id}
              checked={!hidden.has(category.id)}
              onChange={(isShown) => toggle([category], isShown)}
            >
              <span className="clip">
                {nameWithDays({ ...category, name: categoryDisplayName(t, category.name) })}
              </span>{' '}
              <small className="muted">{category.items.length}</small>
            </Checkbox>
          ))}
        </fieldset>
      </Fold>
    </>
  )
}
