/*
 * Deletes contacts and hands the resulting changes to an undo offer, asking first where something
 * still refers to them. The path starts at ask: it looks up the uses, then either deletes at once
 * or stores the question in state, which opens the dialog. Confirming runs the same deletion,
 * cancelling clears the state. The caller has to render the returned dialog, otherwise a question
 * that was raised stays unseen.
 */
import { useState } from 'react'
import { type ContactUses, deleteContacts, findContactUses } from '@/core/contacts'
import { offerUndo } from '@/core/records'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'

/**
 * With six projects the dialog names four and adds "2 more"; with exactly four it names them
 * without that ending.
 */
const mostNamed = 4

/** Deletes contacts; where projects or rentals need them, it asks first. Answers the dialog to draw. */
export function useContactRemoval(onRemoved: () => void) {
  const { t, tPlural } = useTranslation()
  // Null means that nothing is asked. Contacts and uses are stored together, so the text describes
  // the same contacts that a confirmation deletes.
  const [asked, setAsked] = useState<{ contacts: readonly Contact[]; uses: ContactUses } | null>(null)
  const remove = (contacts: readonly Contact[]) => {
    setAsked(null)
    const changes = deleteContacts(contacts.map(({ id }) => id))
    onRemoved()
    offerUndo(
      tPlural(
        'contacts.deleted',
        contacts.length,
        { one: '{name} deleted', other: '{count} contacts deleted' },
        { name: contacts[0]?.name ?? '' },
      ),
      changes,
    )
  }
  const ask = (contacts: readonly Contact[]) => {
    const uses = findContactUses(contacts.map(({ id }) => id))
    // One kind of use is enough to ask; contacts without uses go straight to remove.
    if (uses.projects.length || uses.rentalCount || uses.houses.length) setAsked({ contacts, uses })
    else remove(contacts)
  }
  // The dialog element exists while closed too, so it needs an empty list to fall back on.
  const { contacts = [], uses } = asked ?? {}
  const names = uses?.projects.map(({ name }) => name || t('project.untitled', 'Untitled project')) ?? []
  const shown = names.slice(0, mostNamed).join(', ')
  const dialog = (
    <ConfirmDialog
      isOpen={asked !== null}
      isDestructive
      title={tPlural(
        'contacts.deleteTitle',
        contacts.length,
        { one: 'Delete {name}?', other: 'Delete {count} contacts?' },
        { name: contacts[0]?.name ?? '' },
      )}
      confirmText={t('contacts.delete', 'Delete')}
      onCancel={() => setAsked(null)}
      onConfirm={() => remove(contacts)}
    >
      {names.length > 0 && (
        <p>
          {t('contacts.usedIn', 'Needed in {projects}. The names stay there, without their contact.', {
            projects:
              names.length > mostNamed
                ? t('contacts.andMore', '{names} and {count} more', {
                    names: shown,
                    count: names.length - mostNamed,
                  })
                : shown,
          })}
        </p>
      )}
      {uses && uses.rentalCount > 0 && (
        <p>
          {tPlural('contacts.usedInRentals', uses.rentalCount, {
            one: 'A sub-rental goes to them.',
            other: '{count} sub-rentals go to them.',
          })}
        </p>
      )}
      {uses && uses.houses.length > 0 && (
        <p>
          {t('contacts.usedAtHouses', 'The person to ask for at {houses}.', {
            houses: uses.houses.join(', '),
          })}
        </p>
      )}
    </ConfirmDialog>
  )
  return { ask, dialog }
}
