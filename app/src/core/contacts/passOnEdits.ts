import { type Changes, mergeVersions } from '@/data/changes'
import { type Contact, contacts } from '@/data/records/contacts'
import { updateContact } from './contactStore'
import { findContact } from './readContacts'

/**
 * Gives the contact that stays what was written into one that had gone into it, as on a phone without a network. Several
 * devices may do so: what is there already isn't added again.
 */
export function passOnEdits(changes: Changes): void {
  for (const { id, before: common, after: mine } of changes) {
    const stays = findContact(id)
    if (!stays || stays.id === id) continue
    updateContact(
      stays.id,
      (theirs) => mergeVersions(contacts, { common, mine, theirs }, { joinsTexts: true }).record as Contact,
    )
  }
}
