import { mergeVersions, type Versions } from '@/data/changes'
import { type Contact, contacts } from '@/data/records/contacts'
import { updateContact } from './contactStore'
import { findContact } from './readContacts'

function passOn(id: string, common: Contact, mine: Contact): void {
  const stays = findContact(id)
  if (!stays || stays.id === id) return
  // Whichever device met both first has passed it on, and people may have corrected it since. Older versions don't pass
  // it on: then the contact that stays is as old as the merge.
  if (common.mergedInto && (stays.updated_at ?? '') > (mine.updated_at ?? '')) return
  updateContact(
    stays.id,
    (theirs) => mergeVersions(contacts, { common, mine, theirs }, { joinsTexts: true }).record as Contact,
  )
}

/** Gives the contact that stays what one device has written into the other one before it knew that both are joined. */
export function passOnEdits(merged: object, { common, mine, theirs }: Versions): void {
  const { id, mergedInto } = merged as Contact
  const before = common as Contact | undefined
  if (!mergedInto || !before) return
  for (const side of [mine, theirs] as (Contact | undefined)[]) {
    // The side that joined them has taken over what it knew. The contact that stays may come with the same news.
    if (side && side.mergedInto === before.mergedInto) setTimeout(() => passOn(id, before, side))
  }
}
