import type { Contact } from '@/data/records/contacts'
import { BulkEditDialog } from '../editor/BulkEditDialog'
import { ContactEditorPanel } from '../editor/ContactEditorPanel'
import { ErasePersonDialog } from '../erasure/ErasePersonDialog'
import { ImportDialog } from '../import/ImportDialog'
import { DuplicatesDialog } from '../merge/DuplicatesDialog'
import type { LikelyDoubles } from '../merge/useLikelyDoubles'

export type DirectoryDialog =
  | { type: 'edit'; contact: Partial<Contact> }
  | { type: 'bulk'; contacts: readonly Contact[] }
  | { type: 'erase'; contact: Contact }
  | { type: 'import' }
  | { type: 'duplicates' }

interface DirectoryDialogsProps {
  dialog: DirectoryDialog
  contacts: readonly Contact[]
  doubles: LikelyDoubles
  onCreated: (id: string) => void
  onErased: () => void
  onClose: () => void
}

/** The dialogs of the address book, which most visits do without. */
export default function DirectoryDialogs({
  dialog,
  contacts,
  doubles,
  onCreated,
  onErased,
  onClose,
}: DirectoryDialogsProps) {
  switch (dialog.type) {
    case 'edit':
      return (
        <ContactEditorPanel
          contact={dialog.contact}
          onSaved={(id) => !dialog.contact.id && onCreated(id)}
          onClose={onClose}
        />
      )
    case 'bulk':
      return <BulkEditDialog contacts={dialog.contacts} onClose={onClose} />
    case 'erase':
      return <ErasePersonDialog contact={dialog.contact} onErased={onErased} onClose={onClose} />
    case 'import':
      return <ImportDialog onClose={onClose} />
    case 'duplicates':
      return (
        <DuplicatesDialog
          contacts={contacts}
          pairs={doubles.pairs}
          onKeepApart={doubles.keepApart}
          onClose={onClose}
        />
      )
  }
}
