/*
 * Edits the customs data of one item in a dialog, together with the case in which it lies. The row
 * is first turned into form values, mostly texts; useDraft keeps them, fieldsOf turns them back
 * into the types of the record, and save spreads the result over two calls. Data of the item goes
 * to editRow and the choice of a case to pack, because packing isn't a field of the row.
 */
import { serialsOf, unitsOf } from '@/data/carnet'
import { useTranslation } from '@/i18n'
import {
  Combobox,
  Field,
  FormDialog,
  NumberInput,
  Select,
  TextArea,
  TextField,
  ToggleSwitch,
} from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { countryOptions } from '@/shared/utils/countries'
import { getCurrencySign } from '@/shared/utils/currency'
import { PhotoField } from './PhotoField'
import type { CarnetPacking, PackingRow } from './useCarnetPacking'
import './CarnetQuickEditModal.css'

interface CarnetQuickEditModalProps {
  packing: CarnetPacking
  row: PackingRow
  onClose: () => void
}

/**
 * Stands for "in no case" within the form, as a value the select can hold; pack is given null for
 * it.
 */
const loose = '-'
/**
 * Blank text has to be caught first, since Number('') is 0 and an unknown weight would become a
 * known one. So '2.5' gives 2.5, '0' gives 0, and both ' ' and 'abc' give null.
 */
const numberOrNull = (text: string) => (text.trim() && Number.isFinite(Number(text)) ? Number(text) : null)

/** What customs ask about one item, and the case in which it travels. */
export function CarnetQuickEditModal({ packing, row, onClose }: CarnetQuickEditModalProps) {
  const { t, locale } = useTranslation()
  const { cases, editRow, pack } = packing
  // The row is looked up in the contents of the cases, as they are what tells where it lies.
  const ownCase = cases.find(({ contents }) => contents.some(({ id }) => id === row.id))?.id ?? loose
  const form = useDraft(
    {
      replacement_value: `${row.replacement_value ?? ''}`,
      weight_kg: `${row.weight_kg ?? ''}`,
      country_of_origin: row.country_of_origin || null,
      hs_tariff_code: row.hs_tariff_code ?? '',
      serial_numbers: serialsOf(row).join('\n'),
      photo_url: row.photo_url ?? '',
      isCase: Boolean(row.isCase),
      caseId: ownCase,
    },
    {
      name: `carnet:${row.id}`,
      // Serial numbers are one text in the form and a list in the record. Lines are trimmed and
      // empty ones dropped: 'A1', a blank line and ' B2 ' become ['A1', 'B2'].
      fieldsOf: (values) => ({
        ...values,
        replacement_value: numberOrNull(values.replacement_value),
        weight_kg: numberOrNull(values.weight_kg),
        hs_tariff_code: values.hs_tariff_code.trim(),
        serial_numbers: values.serial_numbers.split('\n').flatMap((line) => line.trim() || []),
        photo_url: values.photo_url || null,
      }),
      // Only what somebody changed: the weight may be that of the device, and should go on following it.
      save: ({ caseId, ...fields }) => {
        // When only the case was changed, nothing is left in fields and the row isn't touched.
        if (Object.keys(fields).length) editRow(row.id, fields)
        // An unchanged case is undefined here and leaves the packing alone. Taking the item out
        // still passes this test, because loose is a text that isn't empty, and becomes null only
        // in the call.
        if (caseId) pack(caseId === loose ? null : caseId, [row.id])
      },
    },
  )
  const { values, field, set } = form
  // The draft keeps the text as it is typed and fieldsOf reads it as a number later, so a field
  // can be emptied without jumping to 0.
  const number = (name: 'replacement_value' | 'weight_kg', label: string) => (
    <Field label={label}>
      {(control) => (
        <span className="ui-field">
          <NumberInput
            {...control}
            min={0}
            step="any"
            value={values[name]}
            onChange={(event) => set({ [name]: event.target.value })}
          />
        </span>
      )}
    </Field>
  )
  // The choice of a case shows only while the item isn't marked as a case and another case exists.
  // The item's own id is left out of the options, so it can't be packed into itself. Value and
  // weight are those of one unit, which the summary says once there are more.
  return (
    <FormDialog
      form={form}
      title={row.name || t('carnet.edit.title', 'Customs data')}
      onClose={onClose}
      summary={
        unitsOf(row) > 1 && t('carnet.edit.units', 'Values are for one of {count}', { count: unitsOf(row) })
      }
    >
      <div className="carnet-edit">
        {number(
          'replacement_value',
          t('carnet.edit.value', 'Value ({currency})', { currency: getCurrencySign(locale) }),
        )}
        {number('weight_kg', t('carnet.edit.weight', 'Weight (kg)'))}
        <Combobox
          label={t('carnet.gap.origin', 'Country of origin')}
          options={countryOptions(locale)}
          {...field('country_of_origin')}
        />
        <TextField label={t('carnet.edit.tariff', 'HS tariff code')} {...field('hs_tariff_code')} />
        <TextArea
          className="whole"
          label={t('carnet.edit.serials', 'Serial numbers, one per line')}
          {...field('serial_numbers')}
        />
        <PhotoField reference={values.photo_url} onChange={(photo_url) => set({ photo_url })} />
        <ToggleSwitch
          label={t('carnet.edit.isCase', 'This is a case')}
          checked={values.isCase}
          onChange={() => set({ isCase: !values.isCase })}
        />
        {!values.isCase && cases.some(({ id }) => id !== row.id) && (
          <Select
            label={t('carnet.edit.packedIn', 'Packed in')}
            value={values.caseId}
            options={[
              { value: loose, label: t('carnet.cases.loose', 'Not packed') },
              ...cases.flatMap(({ id, row: { name = '' } }) =>
                id === row.id ? [] : { value: id, label: name },
              ),
            ]}
            onChange={(caseId) => set({ caseId })}
          />
        )}
      </div>
    </FormDialog>
  )
}
