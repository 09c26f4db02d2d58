import { NotebookPen } from 'lucide-react'
import { type ReactNode, use, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Popover, TextArea } from '@/shared/components'
import type { FieldProps } from '@/shared/components/Field'
import { ReadOnly } from '@/shared/contexts/readOnly'
import type { CameraPackage } from '@/types'
import './FieldNote.css'

type NotedField = Pick<FieldProps, 'labelEnd' | 'hint'>

/** What a field shows for the note about its device, beside whatever else stands at the end of its label. */
export type NotesOf = (field: keyof CameraPackage, label: string, labelEnd?: ReactNode) => NotedField

/** Notes about single devices. They take no room until somebody writes one. */
export function notesOfPackage(
  cameraPackage: CameraPackage,
  change: (key: string, update: (before: CameraPackage) => CameraPackage) => void,
): NotesOf {
  return (field, label, labelEnd) => {
    const note = cameraPackage.notes?.[field] ?? ''
    const device = cameraPackage[field]
    const hasDevice = Array.isArray(device) ? device.length > 0 : Boolean(device)
    return {
      labelEnd: (
        <>
          {labelEnd}
          {hasDevice && (
            <NoteButton
              label={label}
              note={note}
              onChange={(text) =>
                change(`notes.${field}`, (before) => ({
                  ...before,
                  notes: { ...before.notes, [field]: text },
                }))
              }
            />
          )}
        </>
      ),
      hint: hasDevice && note.trim(),
    }
  }
}

interface NoteButtonProps {
  label: string
  note: string
  onChange: (note: string) => void
}

function NoteButton({ label, note, onChange }: NoteButtonProps) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  if (use(ReadOnly)) return null
  const name = t('cameraPackage.noteOn', 'Note on {device}', { device: label })
  return (
    <Popover
      label={name}
      className="note-panel"
      isOpen={isOpen}
      onOpenChange={setIsOpen}
      trigger={
        <button
          type="button"
          className="note-button"
          data-has-note={note.trim() ? '' : undefined}
          aria-label={name}
          title={name}
        >
          <NotebookPen />
        </button>
      }
    >
      <TextArea label={name} value={note} onChange={onChange} />
    </Popover>
  )
}
