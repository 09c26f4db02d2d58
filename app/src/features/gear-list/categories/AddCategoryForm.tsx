/*
 * Draws the form for a new category: a heading, an optional hint, a name field and a button. It
 * keeps no state of its own: the parent owns the text, hears of each change and has to clear it
 * after adding. Submitting passes on the event and the shown department but not the name, which
 * the parent has already.
 */
import { Plus } from 'lucide-react'
import type { FormEvent } from 'react'
import type { GearSection } from '@/data/projects'
import type { Translate } from '@/i18n'
import { Button, TextField } from '@/shared/components'
import './AddCategoryForm.css'

interface AddCategoryFormProps {
  t: Translate
  /**
   * Held as typed. The button trims only for its check: "  " keeps it disabled, while "Grip "
   * stays as it is.
   */
  newCategoryName: string
  onNewCategoryNameChange: (name: string) => void
  onAddCategory: (event: FormEvent, department: GearSection) => void
  /** The new category belongs to the department that is shown. */
  activeGearDepartment: GearSection
  readOnly?: boolean
  /** Says that templates save this work, where the list is none. */
  hasHint?: boolean
}

export function AddCategoryForm({
  t,
  newCategoryName,
  onNewCategoryNameChange,
  onAddCategory,
  activeGearDepartment,
  readOnly = false,
  hasHint = true,
}: AddCategoryFormProps) {
  if (readOnly) return null
  return (
    <form
      className="add-category"
      onSubmit={(event) => {
        // Without this the browser would send the form itself and load the page anew.
        event.preventDefault()
        onAddCategory(event, activeGearDepartment)
      }}
    >
      <div className="grow">
        <h2>{t('categories.title', 'Categories')}</h2>
        {hasHint && (
          <p className="muted">
            {t('categories.helper', 'Start new projects from templates for faster setups.')}
          </p>
        )}
      </div>
      <TextField
        name="new-category-name"
        aria-label={t('categories.placeholder', 'Add a category (e.g. Camera, Lighting)')}
        placeholder={t('categories.placeholder', 'Add a category (e.g. Camera, Lighting)')}
        value={newCategoryName}
        onChange={onNewCategoryNameChange}
      />
      <Button type="submit" icon={Plus} disabled={!newCategoryName.trim()}>
        {t('categories.actions.add', 'Add category')}
      </Button>
    </form>
  )
}
