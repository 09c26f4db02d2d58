import { useState } from 'react'
import { serialsOf, unitsOf } from '@/data/carnet'
import { useTranslation } from '@/i18n'
import {
  Button,
  Combobox,
  Dialog,
  Field,
  NumberInput,
  Select,
  TextArea,
  TextField,
  ToggleSwitch,
} from '@/shared/components'
import { countryOptions } from '@/shared/utils/countries'
import type { GearItem } from '@/types'
import { PhotoField } from './PhotoField'
import type { CarnetPacking, PackingRow } from './useCarnetPacking'
import './CarnetQuickEditModal.css'

interface CarnetQuickEditModalProps {
  packing: CarnetPacking
  row: PackingRow
  onClose: () => void
}

const loose = '-'
const numberOrNull = (text: string) => (text.trim() && Number.isFinite(Number(text)) ? Number(text) : null)

/** What customs ask about one item, and the case in which it travels. */
export function CarnetQuickEditModal({ packing, row, onClose }: CarnetQuickEditModalProps) {
  const { t, locale } = useTranslation()
  const { cases, editRow, pack } = packing
  const ownCase = cases.find(({ contents }) => contents.some(({ id }) => id === row.id))?.id ?? loose
  const [value, setValue] = useState(`${row.replacement_value ?? ''}`)
  const [weight, setWeight] = useState(`${row.weight_kg ?? ''}`)
  const [origin, setOrigin] = useState(row.country_of_origin || null)
  const [tariff, setTariff] = useState(row.hs_tariff_code ?? '')
  const [serials, setSerials] = useState(serialsOf(row).join('\n'))
  const [photo, setPhoto] = useState(row.photo_url ?? '')
  const [isCase, setIsCase] = useState(Boolean(row.isCase))
  const [caseId, setCaseId] = useState(ownCase)

  const save = () => {
    const fields: Partial<GearItem> = {}
    const serial_numbers = serials.split('\n').flatMap((line) => line.trim() || [])
    // Only what somebody changed: the weight may be that of the device, and should go on following it.
    if (value !== `${row.replacement_value ?? ''}`) fields.replacement_value = numberOrNull(value)
    if (weight !== `${row.weight_kg ?? ''}`) fields.weight_kg = numberOrNull(weight)
    if (origin !== (row.country_of_origin || null)) fields.country_of_origin = origin
    if (tariff !== (row.hs_tariff_code ?? '')) fields.hs_tariff_code = tariff.trim()
    if (serial_numbers.join('\n') !== serialsOf(row).join('\n')) fields.serial_numbers = serial_numbers
    if (photo !== (row.photo_url ?? '')) fields.photo_url = photo || null
    if (isCase !== Boolean(row.isCase)) fields.isCase = isCase
    if (Object.keys(fields).length) editRow(row.id, fields)
    if (caseId !== ownCase) pack(caseId === loose ? null : caseId, [row.id])
    onClose()
  }
  return (
    <Dialog
      isOpen
      title={row.name || t('carnet.edit.title', 'Customs data')}
      onClose={onClose}
      onSubmit={save}
      summary={t('carnet.edit.units', 'Values are for one of {count}', { count: unitsOf(row) })}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit">
            {t('carnet.edit.save', 'Save')}
          </Button>
        </>
      }
    >
      <div className="carnet-edit">
        <Field label={t('carnet.edit.value', 'Value (EUR)')}>
          {(control) => (
            <span className="ui-field">
              <NumberInput
                {...control}
                min={0}
                step="any"
                value={value}
                onChange={(event) => setValue(event.target.value)}
              />
            </span>
          )}
        </Field>
        <Field label={t('carnet.edit.weight', 'Weight (kg)')}>
          {(control) => (
            <span className="ui-field">
              <NumberInput
                {...control}
                min={0}
                step="any"
                value={weight}
                onChange={(event) => setWeight(event.target.value)}
              />
            </span>
          )}
        </Field>
        <Combobox
          label={t('carnet.gap.origin', 'Country of origin')}
          value={origin}
          options={countryOptions(locale)}
          onChange={setOrigin}
        />
        <TextField label={t('carnet.edit.tariff', 'HS tariff code')} value={tariff} onChange={setTariff} />
        <TextArea
          className="whole"
          label={t('carnet.edit.serials', 'Serial numbers, one per line')}
          value={serials}
          onChange={setSerials}
        />
        <PhotoField reference={photo} onChange={setPhoto} />
        <ToggleSwitch
          label={t('carnet.edit.isCase', 'This is a case')}
          checked={isCase}
          onChange={() => setIsCase(!isCase)}
        />
        {!isCase && cases.some(({ id }) => id !== row.id) && (
          <Select
            label={t('carnet.edit.packedIn', 'Packed in')}
            value={caseId}
            options={[
              { value: loose, label: t('carnet.cases.loose', 'Not packed') },
              ...cases.flatMap(({ id, row: { name = '' } }) =>
                id === row.id ? [] : { value: id, label: name },
              ),
            ]}
            onChange={setCaseId}
          />
        )}
      </div>
    </Dialog>
  )
}
