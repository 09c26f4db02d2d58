import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import type { TaxForm } from './useTaxForm'

/** The numbers of adviser and client. Both stand on letters of the adviser; DATEV takes no batch without them. */
export function DatevFields({ form: { field } }: { form: TaxForm }) {
  const { t } = useTranslation()
  return (
    <>
      <TextField
        label={t('reports.datev.adviser', 'Adviser number')}
        inputMode="numeric"
        autoComplete="off"
        placeholder="29098"
        {...field('beraterNr')}
      />
      <TextField
        label={t('reports.datev.client', 'Client number')}
        inputMode="numeric"
        autoComplete="off"
        placeholder="55003"
        {...field('mandantNr')}
      />
    </>
  )
}
