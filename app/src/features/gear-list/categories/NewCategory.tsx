/*
 * Offers what can be added below the gear list. The regular list gets the category form, whose
 * text is kept here; the temporary gear gets a button that opens PeriodDialog, or nothing in a
 * template. A new category leads straight to adding its first item, while a new card is done once
 * its name and period are confirmed.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { categoryNameToStore } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { periodOf } from '@/shared/components/projects/bookingPeriod'
import { startAdding, useGearList, useGearListView } from '../gearListView'
import { AddCategoryForm } from './AddCategoryForm'
import { PeriodDialog } from './PeriodDialog'

/** Stands below the list: a new category, or a new dated card in the temporary gear. */
export function NewCategory() {
  const { t } = useTranslation()
  const { holder, view, actions } = useGearList()
  const section = useGearListView((state) => state.section)
  const isTemporary = useGearListView(({ viewMode }) => viewMode === 'temporary')
  const [name, setName] = useState('')
  // Stands after the hooks, so that a change of view mode doesn't alter their order.
  if (isTemporary) return holder.isTemplate ? null : <NewCard />
  return (
    <AddCategoryForm
      t={t}
      newCategoryName={name}
      onNewCategoryNameChange={setName}
      activeGearDepartment={section}
      hasHint={!holder.isTemplate}
      onAddCategory={(_, department) => {
        // Trimmed here because the form reports the text as typed. The id is kept for startAdding
        // below.
        const id = actions.addCategory(categoryNameToStore(t, name.trim()), department)
        setName('')
        // A new category goes on with its first item.
        if (department === 'special-setup') view.setState({ section: 'camera' })
        startAdding(view, id)
      }}
    />
  )
}

/**
 * The dialog is mounted only while open, so each opening starts afresh. Its empty name, unlike a
 * missing one, makes it ask for a name.
 */
function NewCard() {
  const { t } = useTranslation()
  const { holder, actions } = useGearList()
  const [isOpen, setIsOpen] = useState(false)
  const title = t('temporaryItems.addCard', 'Add temporary gear')
  return (
    <div className="add-category">
      <Button icon={Plus} onClick={() => setIsOpen(true)}>
        {title}
      </Button>
      {isOpen && (
        <PeriodDialog
          title={title}
          confirmText={t('gearList.add.card', 'Add')}
          name=""
          initial={periodOf({})}
          project={holder.find()}
          onClose={() => setIsOpen(false)}
          onConfirm={(period, name) => {
            actions.addCard(name, period)
            setIsOpen(false)
          }}
        />
      )}
    </div>
  )
}
