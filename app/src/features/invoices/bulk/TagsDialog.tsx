import { useMemo } from 'react'
import { tagInvoices } from '@/core/invoices'
import { useLoaded } from '@/core/records'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Checkbox, FormDialog, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'

interface TagsDialogProps {
  selected: readonly Invoice[]
  onClose: () => void
}

/** Gives several invoices tags, or takes them off. One that only some have stays as it is until somebody presses it. */
export function TagsDialog({ selected, onClose }: TagsDialogProps) {
  const { t } = useTranslation()
  const all = useLoaded(invoices)
  const known = useMemo(() => [...new Set(all.flatMap(({ tags = [] }) => tags))].sort(), [all])
  const countOf = (tag: string) => selected.filter(({ tags }) => tags?.includes(tag)).length
  const form = useDraft(
    { changed: {} as Record<string, boolean>, added: '' },
    {
      name: null,
      save: (_, { changed, added }) => {
        const chosen = (isOn: boolean) =>
          Object.entries(changed).flatMap(([tag, value]) => (value === isOn ? tag : []))
        const typed = added
          .split(',')
          .map((tag) => tag.trim())
          .filter(Boolean)
        tagInvoices(
          selected.map(({ id }) => id),
          [...chosen(true), ...typed],
          chosen(false),
        )
      },
    },
  )
  const { values, set } = form
  return (
    <FormDialog form={form} title={t('invoices.bulk.tags', 'Tags')} onClose={onClose}>
      <TextField
        label={t('invoices.bulk.newTags', 'New tags')}
        hint={t('account.profile.listHint', 'With commas between them')}
        {...form.field('added')}
      />
      <div>
        {known.map((tag) => {
          const count = countOf(tag)
          const isOn = values.changed[tag] ?? count === selected.length
          return (
            <Checkbox
              key={tag}
              checked={isOn}
              indeterminate={values.changed[tag] === undefined && count > 0 && count < selected.length}
              onChange={() => set({ changed: { ...values.changed, [tag]: !isOn } })}
            >
              {tag}
            </Checkbox>
          )
        })}
      </div>
    </FormDialog>
  )
}
