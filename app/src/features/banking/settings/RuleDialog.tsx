/*
 * Lets somebody add, edit or delete a rule for bank payments, and puts such a rule into words for
 * the list of rules. The names of fields, operators and actions serve both the sentence and the
 * choices of the form. The dialog copies the rule into a flat draft with one condition, checks
 * name and text, and on saving builds the nested record again. Deleting goes past the draft and
 * can be undone.
 */
import { Trash2 } from 'lucide-react'
import { addRecord, inOneStep, offerUndo, removeRecord, updateRecord } from '@/core/records'
import { actingUid } from '@/data/auth'
import { createBankMatchRuleRecord } from '@/data/banking'
import { type BankMatchCondition, type BankMatchRule, bankMatchRules } from '@/data/records/bankMatchRules'
import { type Translate, useTranslation } from '@/i18n'
import { Button, FormDialog, Select, Stepper, TextField, ToggleSwitch } from '@/shared/components'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'

/**
 * The type asks for a name for each field a condition can have. A new kind of field does not
 * compile until it is named here, and it then appears in the form as well.
 */
const fieldNames = (t: Translate): Readonly<Record<BankMatchCondition['field'], string>> => ({
  counterparty: t('banking.field.name', 'Name'),
  purposeText: t('banking.field.purpose', 'Purpose'),
  counterpartyIban: 'IBAN',
})
const operatorNames = (t: Translate): Readonly<Record<BankMatchCondition['operator'], string>> => ({
  contains: t('banking.rules.contains', 'contains'),
  equals: t('banking.rules.equals', 'is'),
})
/**
 * The keys are stored as the type of the action, the texts are just shown. Renaming a key would
 * leave saved rules without a text.
 */
const actionNames = (t: Translate): Readonly<Record<BankMatchRule['action']['type'], string>> => ({
  ignore: t('banking.ignore', 'Ignore'),
  bankFee: t('banking.bookFee', 'Book as bank fee'),
})

/** "Purpose contains “Kontoführung”: Book as bank fee" */
export const ruleText = (t: Translate, { conditions, action }: BankMatchRule): string =>
  `${conditions
    .map(({ field, operator, value }) => `${fieldNames(t)[field]} ${operatorNames(t)[operator]} “${value}”`)
    .join(', ')}: ${actionNames(t)[action.type]}`

/**
 * Turns names into choices in the order they are written: { contains: 'contains', equals: 'is' }
 * gives two options, 'contains' first. Object.entries types its keys as plain strings, so the cast
 * brings back the union that the draft needs.
 */
const optionsOf = <Value extends string>(names: Readonly<Record<Value, string>>) =>
  (Object.entries(names) as [Value, string][]).map(([value, label]) => ({ value, label }))

/** What always happens with certain payments, before their documents are looked for. */
export function RuleDialog({ rule, onClose }: { rule?: BankMatchRule | undefined; onClose: () => void }) {
  const { t } = useTranslation()
  // The form shows the first condition. A new rule, or one without conditions, starts with
  // "Purpose contains" and an empty text.
  const { field = 'purposeText', operator = 'contains', value = '' } = rule?.conditions[0] ?? {}
  const form = useDraft(
    {
      id: rule?.id ?? 'new',
      name: rule?.name ?? '',
      priority: rule?.priority ?? 100,
      field,
      operator,
      value,
      action: rule?.action.type ?? ('bankFee' as const),
      enabled: rule?.enabled ?? true,
    },
    {
      name: 'bankMatchRule',
      // Blanks alone do not count: a text of two spaces is trimmed to nothing and gets the
      // message. A field that is fine yields false.
      check: (values) => ({
        name: !values.name.trim() && t('banking.account.needsName', 'Write a name.'),
        value: !values.value.trim() && t('banking.rules.needsText', 'Write what it has to contain.'),
      }),
      // Puts the draft back into the shape of a record. The form's condition replaces the first
      // one and the others follow unchanged, so a rule with three conditions keeps its second and
      // third. Name and text are trimmed here too, as the check trims just for its own test.
      save: (_, values) => {
        const fields = {
          name: values.name.trim(),
          priority: values.priority,
          enabled: values.enabled,
          conditions: [
            // Older devices may have written more than this form shows.
            { field: values.field, operator: values.operator, value: values.value.trim() },
            ...(rule?.conditions.slice(1) ?? []),
          ],
          action: { type: values.action },
        }
        // An existing rule gets these fields under its own id. A new one is first made into a
        // whole record that also carries the acting user; the 'new' in the draft is not used as
        // its id.
        if (rule) updateRecord(bankMatchRules, rule.id, fields)
        else addRecord(bankMatchRules, createBankMatchRuleRecord({ ...fields, userId: actingUid() }))
      },
    },
  )
  const bound = form.field
  // The button for this is shown for existing rules only; the check inside also tells the compiler
  // that there is one.
  const remove = () => {
    if (!rule) return
    const message = t('banking.rules.deleted', 'Rule deleted')
    onClose()
    // The rule is removed while the arguments are worked out, so the offer appears with the
    // changes already made. The same message describes the step and the offer.
    offerUndo(
      message,
      inOneStep(() => removeRecord(bankMatchRules, rule.id), { description: message }),
    )
  }
  return (
    <FormDialog
      form={form}
      title={rule ? t('banking.rules.edit', 'Edit rule') : t('banking.rules.add', 'Add rule')}
      onClose={onClose}
    >
      <FieldGrid>
        <TextField
          className="whole"
          label={t('banking.account.name', 'Name')}
          autoFocus={!rule}
          {...bound('name')}
        />
        <Select
          label={t('banking.rules.field', 'If')}
          options={optionsOf(fieldNames(t))}
          {...bound('field')}
        />
        <Select
          label={t('banking.rules.operator', 'Comparison')}
          options={optionsOf(operatorNames(t))}
          {...bound('operator')}
        />
        <TextField className="whole" label={t('banking.rules.value', 'Text')} {...bound('value')} />
        <Select
          label={t('banking.rules.action', 'Then')}
          options={optionsOf(actionNames(t))}
          {...bound('action')}
        />
        <Stepper
          label={t('banking.rules.priority', 'Order')}
          min={1}
          max={999}
          value={form.values.priority}
          onChange={(priority) => form.set({ priority })}
        />
        <ToggleSwitch
          className="whole"
          label={t('banking.rules.enabled', 'In use')}
          checked={form.values.enabled}
          onChange={() => form.set({ enabled: !form.values.enabled })}
        />
        {rule && (
          <Button variant="danger" icon={Trash2} onClick={remove}>
            {t('banking.delete', 'Delete')}
          </Button>
        )}
      </FieldGrid>
    </FormDialog>
  )
}
