/*
 * Runs the deletion of a rental house from the question to the offer to undo it. ask opens the
 * dialog with the projects that use the house, the user may name a successor there, and remove
 * then deletes, tells the caller and offers the undo.
 */
import { useState } from 'react'
import { offerUndo } from '@/core/records'
import { deleteRentalHouse, findHouseUses, useRentalHouses } from '@/core/rental-houses'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { useTranslation } from '@/i18n'
import { Combobox, ConfirmDialog } from '@/shared/components'

/**
 * With 6 projects the dialog names 4 and adds "+2".
 */
const mostNamed = 4

/** Deletes a house, and asks who supplies its rows from then on. Answers the dialog to draw. */
export function useHouseRemoval(onGone: () => void) {
  const { t } = useTranslation()
  const houses = useRentalHouses()
  // This one state both opens the dialog and says what it is about. The project names are worked
  // out when ask is called.
  const [asked, setAsked] = useState<{ house: UserRentalHouse; projects: string[] } | null>(null)
  const [successor, setSuccessor] = useState<string | null>(null)
  const { house, projects = [] } = asked ?? {}
  const remove = () => {
    if (!house) return
    setAsked(null)
    // The successor is undefined if nobody was chosen. The returned changes must be kept for
    // offerUndo below.
    const changes = deleteRentalHouse(
      house.id,
      houses.find(({ id }) => id === successor),
    )
    onGone()
    offerUndo(t('rentalHouses.deleted', '{name} deleted', { name: house.name }), changes)
  }
  return {
    ask: (chosen: UserRentalHouse) => {
      // The last choice has to go: the field is hidden for a house without projects, and an old
      // successor would be passed on unseen.
      setSuccessor(null)
      setAsked({
        house: chosen,
        projects: findHouseUses(chosen.id).map(
          ({ name }) => name || t('project.untitled', 'Untitled project'),
        ),
      })
    },
    dialog: (
      <ConfirmDialog
        isOpen={asked !== null}
        isDestructive
        title={t('rentalHouses.deleteTitle', 'Delete {name}?', { name: house?.name ?? '' })}
        confirmText={t('rentalHouses.delete', 'Delete')}
        onCancel={() => setAsked(null)}
        onConfirm={remove}
      >
        {projects.length > 0 && (
          <>
            <p>
              {t('rentalHouses.usedIn', 'It supplies gear in {projects}.', {
                projects: [
                  ...projects.slice(0, mostNamed),
                  ...(projects.length > mostNamed ? [`+${projects.length - mostNamed}`] : []),
                ].join(', '),
              })}
            </p>
            <Combobox
              label={t('rentalHouses.successor', 'Who supplies it from now on')}
              placeholder={t('rentalHouses.noSuccessor', 'Nobody else: the rows keep the name')}
              value={successor}
              onChange={setSuccessor}
              options={houses
                .filter(({ id }) => id !== house?.id)
                .map(({ id, name, city }) => ({ value: id, label: name, detail: city }))}
            />
          </>
        )}
      </ConfirmDialog>
    ),
  }
}
