/*
 * Shows the carnet's own data as a form that writes straight through: there is no draft and no
 * save button here. Each field reads its value from the carnet and reports a change to setCarnet
 * as an object with just its own key. A value that isn't there yet is shown as an empty text or an
 * empty list, which keeps the inputs controlled from the start.
 */
import { useTranslation } from '@/i18n'
import { TextArea, TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { CountryList } from './CountryList'
import type { CarnetPacking } from './useCarnetPacking'
import './CarnetFields.css'

/** The carnet's own data. Number and dates come from the chamber. */
export function CarnetFields({ packing: { carnet, setCarnet } }: { packing: CarnetPacking }) {
  // Typing a carnet number calls setCarnet with { number } and nothing else, so the countries,
  // dates and notes have to survive a call that doesn't mention them.
  const { t } = useTranslation()
  return (
    <div className="ui-card carnet-fields">
      <h3>{t('carnet.meta.title', 'Carnet')}</h3>
      <CountryList
        label={t('carnet.meta.destinationCountries', 'Destination countries')}
        countries={carnet.destinationCountries ?? []}
        onChange={(destinationCountries) => setCarnet({ destinationCountries })}
      />
      <CountryList
        label={t('carnet.meta.transitCountries', 'Transit countries')}
        countries={carnet.transitCountries ?? []}
        onChange={(transitCountries) => setCarnet({ transitCountries })}
      />
      <TextField
        label={t('carnet.meta.issuedBy', 'Issuing chamber')}
        value={carnet.issuedBy ?? ''}
        onChange={(issuedBy) => setCarnet({ issuedBy })}
      />
      <TextField
        label={t('carnet.meta.number', 'Carnet number')}
        value={carnet.number ?? ''}
        onChange={(number) => setCarnet({ number })}
      />
      <div className="pair">
        <DayField
          label={t('carnet.meta.issueDate', 'Issued on')}
          value={carnet.issueDate ?? ''}
          onChange={(issueDate) => setCarnet({ issueDate })}
        />
        <DayField
          label={t('carnet.meta.expiryDate', 'Valid until')}
          value={carnet.expiryDate ?? ''}
          onChange={(expiryDate) => setCarnet({ expiryDate })}
        />
      </div>
      <TextArea
        label={t('carnet.meta.notes', 'Notes')}
        value={carnet.notes ?? ''}
        onChange={(notes) => setCarnet({ notes })}
      />
    </div>
  )
}
