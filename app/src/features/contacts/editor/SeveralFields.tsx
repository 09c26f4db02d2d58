import { Plus } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { Button, DeleteButton, TextField } from '@/shared/components'

interface SeveralFieldsProps extends Pick<ComponentProps<typeof TextField>, 'type' | 'inputMode' | 'error'> {
  label: string
  /** Names the button that opens another field. */
  addLabel: string
  /** Names the field to remove. */
  removeLabel: (value: string) => string
  value: readonly string[]
  onChange: (values: string[]) => void
}

/** A line for each number or address; the first is the one that lists show. */
export function SeveralFields({
  label,
  addLabel,
  removeLabel,
  value: values,
  onChange,
  error,
  ...input
}: SeveralFieldsProps) {
  const shown = values.length ? values : ['']
  const [openedPlace, setOpenedPlace] = useState<number>()
  return (
    <div className="several">
      {shown.map((value, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a line is its place while it is typed
        <div key={index} className="one">
          <TextField
            {...input}
            label={index === 0 ? label : undefined}
            aria-label={index === 0 ? undefined : `${label} ${index + 1}`}
            autoComplete="off"
            autoFocus={index === openedPlace}
            error={index === 0 && error}
            value={value}
            onChange={(next) => onChange(next || shown.length > 1 ? shown.with(index, next) : [])}
          />
          {shown.length > 1 && (
            <DeleteButton
              label={removeLabel(value)}
              onDelete={() => onChange(shown.filter((_, place) => place !== index))}
            />
          )}
        </div>
      ))}
      {shown.at(-1)?.trim() && (
        <Button
          size="sm"
          variant="quiet"
          icon={Plus}
          onClick={() => {
            setOpenedPlace(shown.length)
            onChange([...shown, ''])
          }}
        >
          {addLabel}
        </Button>
      )}
    </div>
  )
}
