/*
 * Matches each category named in the file with one of the user's own. When the own categories
 * arrive, an effect fills in those it recognises by name or account code, and the comboboxes set
 * or change the rest. Both write through the model's edit into one map keyed by normalized name,
 * so spellings that normalize alike share an answer.
 */
import { useEffect } from 'react'
import { useExpenseCategories } from '@/core/expenses'
import { normalizeHeader } from '@/data/accounting/import'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import { useTranslation } from '@/i18n'
import { Combobox } from '@/shared/components'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { SettingsCard } from '@/shared/components/SettingsCard'
import type { SevdeskImportModel } from '../useSevdeskImportModel'
import { StepButtons } from './StepButtons'

/** The own category of the same name, or of the account in front of it. */
const findSame = (name: string, all: readonly ExpenseCategory[]): ExpenseCategory | undefined => {
  const key = normalizeHeader(name)
  // The space after the prefix keeps short codes from matching longer ones: the key '4900 office'
  // begins with '4900 ' but not with '49 '. Empty names and codes are passed over, as they would
  // otherwise equal an empty key.
  return all.find(({ nameDe = '', nameEn = '', code = '' }) =>
    [normalizeHeader(nameDe), normalizeHeader(nameEn), code].some(
      (own) => own && (own === key || key.startsWith(`${own} `)),
    ),
  )
}

/** Which own category stands for each of the file. The answers are remembered. */
export function CategoriesStep({ model }: { model: SevdeskImportModel }) {
  const { t, locale } = useTranslation()
  const own = useExpenseCategories()
  const { given, names, edit } = model
  const categories = given?.categories ?? {}
  // biome-ignore lint/correctness/useExhaustiveDependencies: only once the own categories are there
  useEffect(() => {
    // Only names without an answer are looked up, so an existing choice is not overwritten. A
    // cleared one holds '' and counts as unanswered.
    const found = names.flatMap((name) => {
      const same = categories[normalizeHeader(name)] ? undefined : findSame(name, own)
      return same ? [[normalizeHeader(name), same.id]] : []
    })
    // All finds go into one edit. Separate calls would each spread the same old map, and the later
    // ones would drop what the earlier ones added.
    if (found.length) edit({ categories: { ...categories, ...Object.fromEntries(found) } })
  }, [own])
  // The label falls back to the other language when a name is missing or empty. Both names and the
  // code are keywords, so a search works in either language.
  const options = own
    .filter(({ hidden }) => !hidden)
    .map(({ id, code, nameDe, nameEn }) => ({
      value: id,
      label: (locale.startsWith('de') ? nameDe || nameEn : nameEn || nameDe) ?? '',
      detail: code,
      keywords: `${code} ${nameDe} ${nameEn}`,
    }))
  // Clearing a box stores '' under its key, and the box turns that back into null for its value.
  return (
    <SettingsCard
      title={t('accountingImport.categories', 'Categories')}
      text={t('accountingImport.categoriesText', 'What has none counts among other costs.')}
    >
      <FieldGrid>
        {names.map((name) => (
          <Combobox
            key={name}
            label={name}
            value={categories[normalizeHeader(name)] || null}
            options={options}
            onChange={(id) => edit({ categories: { ...categories, [normalizeHeader(name)]: id ?? '' } })}
          />
        ))}
      </FieldGrid>
      <StepButtons onBack={model.back} action={t('accountingImport.next', 'Next')} onNext={model.next} />
    </SettingsCard>
  )
}
