/*
 * Asks what kind of file was chosen and which of its columns feeds which field. The kind decides
 * the list of fields; each field has a select that writes a column index into the mapping through
 * the model, and headers that no field uses are named below. Receipts bring a second question,
 * because only expenses are taken from them. File kind and mapping live in the model, while the
 * answer to that question lives here and is gone once the step is left.
 */
import { useState } from 'react'
import { fieldsOf, type SevdeskFile } from '@/data/accounting/import'
import { type Translate, useTranslation } from '@/i18n'
import { Notice, Segmented, Select } from '@/shared/components'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { SettingsCard } from '@/shared/components/SettingsCard'
import type { SevdeskImportModel } from '../useSevdeskImportModel'
import { fileWords } from './fileWords'
import { StepButtons } from './StepButtons'

/**
 * Typed as a plain string record, so a field without words here is no type error; its select then
 * shows the raw field name. The fields customerName and customerText share one translation key and
 * read the same.
 */
const fieldWords = (t: Translate): Readonly<Record<string, string>> => ({
  number: t('accountingImport.field.number', 'Number'),
  date: t('accountingImport.field.date', 'Date'),
  dueDate: t('accountingImport.field.dueDate', 'Due on'),
  paidDate: t('accountingImport.field.paidDate', 'Paid on'),
  serviceDate: t('accountingImport.field.serviceDate', 'Date of service'),
  openAmount: t('accountingImport.field.openAmount', 'Open amount'),
  subject: t('accountingImport.field.subject', 'Subject'),
  recipientAddress: t('accountingImport.field.recipientAddress', 'Address in one line'),
  customerNumber: t('accountingImport.field.customerNumber', 'Customer number'),
  customerName: t('accountingImport.field.customerName', 'Customer'),
  customerText: t('accountingImport.field.customerName', 'Customer'),
  country: t('accountingImport.field.country', 'Country'),
  net: t('accountingImport.field.net', 'Net'),
  tax: t('accountingImport.field.tax', 'VAT'),
  gross: t('accountingImport.field.gross', 'Gross'),
  taxRate: t('accountingImport.field.taxRate', 'VAT rate'),
  currency: t('accountingImport.field.currency', 'Currency'),
  status: t('accountingImport.field.status', 'Status'),
  cancels: t('accountingImport.field.cancels', 'Cancels invoice'),
  description: t('accountingImport.field.description', 'Description'),
  surname: t('accountingImport.field.surname', 'Last name'),
  givenName: t('accountingImport.field.givenName', 'First name'),
  organisation: t('accountingImport.field.organisation', 'Company'),
  email: t('accountingImport.field.email', 'Email'),
  phone: t('accountingImport.field.phone', 'Phone'),
  mobile: t('accountingImport.field.mobile', 'Mobile'),
  street: t('accountingImport.field.street', 'Street'),
  zip: t('accountingImport.field.zip', 'Postal code'),
  city: t('accountingImport.field.city', 'City'),
  vatId: t('accountingImport.field.vatId', 'VAT ID'),
  notes: t('accountingImport.field.notes', 'Notes'),
  kind: t('accountingImport.field.kind', 'Expense or income'),
  vendor: t('accountingImport.field.vendor', 'Supplier'),
  position: t('accountingImport.field.position', 'Position'),
  costCentre: t('accountingImport.field.costCentre', 'Cost center'),
  category: t('accountingImport.field.category', 'Category'),
})

/** What the file holds, and which column is what. */
export function ColumnsStep({ model }: { model: SevdeskImportModel }) {
  const { t, tPlural } = useTranslation()
  // Empty means not answered yet, which is different from either choice and holds back the next
  // step for receipts.
  const [holds, setHolds] = useState<'costs' | 'income' | ''>('')
  const { given } = model
  // The hooks stand above this return, because React needs the same hooks in the same order on
  // each render.
  if (!given) return null
  const { file, table, mapping } = given
  const words = fieldWords(t)
  // Zero cannot mean "no column", as it is the index of the first one.
  const none = -1
  // The value is the column's index and not its name, so two columns with the same header stay
  // apart. A column without a header is named by its place counted from one: index 2 becomes
  // "Column 3". The detail is a sample, the first filled cell of that column cut to 24 characters,
  // so blank cells at the top do not hide it.
  const options = [
    { value: none, label: t('accountingImport.noColumn', 'None') },
    ...table.header.map((name, value) => ({
      value,
      label: name || t('accountingImport.nameless', 'Column {place}', { place: value + 1 }),
      detail: table.rows.find((row) => row[value])?.[value]?.slice(0, 24),
    })),
  ]
  // Holds column indexes; a -1 among them matches no column and so takes none away.
  const taken = new Set(Object.values(mapping))
  // Columns without a header are left out, since the note below can only list names.
  const unmatched = table.header.filter((name, column) => name && !taken.has(column))
  const isReceipts = file === 'expenses'
  // Two cases hold back the next step, and both concern receipts: the question is unanswered, or
  // the answer is income. Undefined lets the user go on. An answer given earlier stays in state
  // when another kind of file is chosen, but has no effect there, and it applies again on the way
  // back to receipts.
  const reason =
    isReceipts && !holds
      ? t('accountingImport.chooseKind', 'Say first what the file holds.')
      : isReceipts && holds === 'income'
        ? t('accountingImport.onlyCosts', 'Income comes with the invoices.')
        : undefined
  // The second question and the warning appear for receipts alone. A field that is not in the
  // mapping shows the "None" option, and the number of realigned rows is only reported, as the
  // table arrives here with them already put right.
  return (
    <>
      <SettingsCard title={t('accountingImport.what', 'What is in this file?')}>
        <div className="grid justify-items-start gap-3">
          <Segmented<SevdeskFile>
            label={t('accountingImport.what', 'What is in this file?')}
            value={file}
            segments={Object.entries(fileWords(t)).map(([value, label]) => ({
              value: value as SevdeskFile,
              label,
            }))}
            onChange={model.chooseFile}
          />
          {isReceipts && (
            <Segmented
              label={t('accountingImport.kindOfReceipts', 'Which receipts?')}
              value={holds}
              segments={[
                { value: 'costs', label: t('accountingImport.costs', 'Expenses') },
                { value: 'income', label: t('accountingImport.income', 'Income') },
              ]}
              onChange={setHolds}
            />
          )}
          {isReceipts && holds === 'income' && (
            <Notice tone="warning">
              {t('accountingImport.onlyCosts', 'Income comes with the invoices.')}{' '}
              {t('accountingImport.exportCosts', 'Export the receipts of expenses alone.')}
            </Notice>
          )}
          {table.raggedRows > 0 && (
            <Notice>
              {tPlural('accountingImport.ragged', table.raggedRows, {
                one: '{count} row was realigned',
                other: '{count} rows were realigned',
              })}
            </Notice>
          )}
        </div>
      </SettingsCard>
      <SettingsCard title={t('accountingImport.columns', 'Columns')}>
        <FieldGrid>
          {fieldsOf(file).map((field) => (
            <Select<number>
              key={field}
              label={words[field] ?? field}
              value={mapping[field] ?? none}
              options={options}
              onChange={(column) => model.chooseColumn(field, column)}
            />
          ))}
        </FieldGrid>
        {unmatched.length > 0 && (
          <p className="muted">
            {t('accountingImport.unmatched', 'Not needed: {names}', { names: unmatched.join(', ') })}
          </p>
        )}
        <StepButtons
          onBack={model.back}
          action={t('accountingImport.next', 'Next')}
          disabledReason={reason}
          onNext={model.next}
        />
      </SettingsCard>
    </>
  )
}
