/*
 * Edits a block of the schedule or makes a new one, depending on whether a block is handed in. The
 * draft holds the duration as text in minutes, while the record holds seconds. Nothing is stored
 * here: a checked draft goes to the caller as numbers through onSave, and deleting goes through
 * onDelete.
 */
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { DeleteButton, FormDialog, Select, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { blockTypeLabel, blockTypes } from './scheduleWords'
import type { BlockValues } from './useStripActions'

/**
 * Kept as text because they go straight into the field. Choosing another kind puts its minutes
 * there for a new block only, so the duration of an existing block stays. A kind that isn't listed
 * leaves the minutes as they are.
 */
const usualMinutes: Record<string, string> = { lunch: '45', move: '30', scene_change: '15', wrap: '20' }

/**
 * Takes a comma as the decimal sign too: "7,5" gives 7.5. Text that doesn't begin with a number
 * gives NaN.
 */
const lengthOf = (minutes: string) => Number.parseFloat(minutes.replace(',', '.'))

interface BlockDialogProps {
  /** The block to edit; without one the dialog adds a new one. */
  block?: Shot | undefined
  onSave: (values: BlockValues) => void
  onDelete: (id: string) => void
  onClose: () => void
}

/** Lunch, a move, a change of scene: what takes time between shots. */
export function BlockDialog({ block, onSave, onDelete, onClose }: BlockDialogProps) {
  const { t } = useTranslation()
  const form = useDraft(
    {
      type: block?.padding_type ?? 'lunch',
      name: block?.action_description ?? '',
      minutes: block
        ? String(Math.round((block.expected_duration_secs ?? 0) / 60))
        : (usualMinutes.lunch ?? ''),
    },
    {
      name: `block:${block?.id ?? ''}`,
      // The comparison is negated as a whole so that NaN fails as well: it is neither above 0 nor
      // up to 1440, the minutes of a day.
      check: ({ minutes }) => ({
        minutes:
          !(lengthOf(minutes) > 0 && lengthOf(minutes) <= 1440) &&
          t('preproduction.block.invalid', 'Between 1 minute and a day.'),
      }),
      save: (_, { type, name, minutes }) => onSave({ type, name: name.trim(), minutes: lengthOf(minutes) }),
    },
  )
  const { values, field } = form
  return (
    <FormDialog
      form={form}
      width={420}
      title={block ? t('preproduction.block.edit', 'Edit block') : t('preproduction.block.add', 'Add block')}
      action={t('preproduction.block.save', 'Save block')}
      onClose={onClose}
      summary={
        block && (
          <DeleteButton
            label={t('preproduction.block.delete', 'Delete block')}
            onDelete={() => {
              onClose()
              onDelete(block.id)
            }}
          />
        )
      }
    >
      <Select
        label={t('preproduction.block.type', 'Kind')}
        value={values.type}
        onChange={(type) =>
          form.set({ type, ...(!block && usualMinutes[type] && { minutes: usualMinutes[type] }) })
        }
        options={blockTypes.map((value) => ({ value, label: blockTypeLabel(t, value) }))}
      />
      <TextField
        label={t('preproduction.block.name', 'Name')}
        placeholder={blockTypeLabel(t, values.type)}
        autoComplete="off"
        {...field('name')}
      />
      <TextField
        label={t('preproduction.shot.duration', 'Duration')}
        suffix={t('preproduction.minutes', 'min')}
        inputMode="decimal"
        autoComplete="off"
        {...field('minutes')}
      />
    </FormDialog>
  )
}
