import { useId } from 'react'
import { useAppStateShallow } from '@/core/state'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'

/** Offers the clients of earlier projects while somebody types. */
export function ClientField({ value, onChange }: { value: string; onChange: (client: string) => void }) {
  const { t } = useTranslation()
  const listId = useId()
  const clients = useAppStateShallow(({ projects }) =>
    [...new Set(projects.map(({ client }) => client).filter(Boolean))].sort(),
  )
  return (
    <>
      <TextField
        label={t('dashboard.form.client', 'Client')}
        value={value}
        onChange={onChange}
        list={listId}
        autoComplete="off"
      />
      <datalist id={listId}>
        {clients.map((client) => (
          <option key={client} value={client} />
        ))}
      </datalist>
    </>
  )
}
