/*
 * Edits a list of strings as text with one entry per line. Typing changes a local draft; leaving
 * the field turns it back into a list and reports it if it differs from the stored one.
 */
import { useState } from 'react'
import { TextArea } from '@/shared/components'

interface CartContentsEditorProps {
  label: string
  contents: readonly string[] | undefined
  placeholder?: string
  readOnly?: boolean
  onCommit: (contents: string[]) => void
}

/** One line for each thing on a cart; kept when the field is left. */
export function CartContentsEditor({
  label,
  contents = [],
  placeholder,
  readOnly,
  onCommit,
}: CartContentsEditorProps) {
  const stored = contents.join('\n')
  // Null means nobody is typing, so the stored text shows through and follows changes from
  // outside.
  const [draft, setDraft] = useState<string | null>(null)
  return (
    <TextArea
      isFixed
      className="is-wide"
      rows={4}
      label={label}
      placeholder={placeholder}
      disabled={readOnly}
      value={draft ?? stored}
      onChange={setDraft}
      onBlur={() => {
        // Trims lines and drops blank ones.
        const lines = (draft ?? stored).split('\n').flatMap((line) => line.trim() || [])
        if (lines.join('\n') !== stored) onCommit(lines)
        setDraft(null)
      }}
    />
  )
}
