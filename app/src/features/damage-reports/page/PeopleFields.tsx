import { X } from 'lucide-react'
import { useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { textLimits } from '@/data/damage-reports'
import { useTranslation } from '@/i18n'
import { Combobox, IconButton, TextArea, TextField } from '@/shared/components'
import type { DamageReportModel } from './useDamageReport'

/** Who is responsible, and who saw it. */
export function PeopleFields({ model: { report, canEdit, set } }: { model: DamageReportModel }) {
  const { t } = useTranslation()
  const { shown, find } = useAddressBook()
  const options = useMemo(
    () => shown.map(({ id, name, company }) => ({ value: id, label: name, detail: company })),
    [shown],
  )
  const { witness_contact_ids: witnesses = [], responsible_contact_id = null } = report
  const known = witnesses.flatMap((id) => {
    const person = find(id)
    return person ? { ...person, id } : []
  })
  const title = t('damageReports.people', 'People')
  return (
    // No legend: WebKit sets one above the grid instead of into it.
    <fieldset disabled={!canEdit} aria-label={title}>
      <b className="whole" aria-hidden>
        {title}
      </b>
      <Combobox
        label={t('damageReports.field.responsible', 'Responsible')}
        placeholder={t('damageReports.fromContacts', 'From the contacts')}
        disabled={!canEdit}
        value={find(responsible_contact_id)?.id ?? null}
        options={options}
        onChange={(id) => set({ responsible_contact_id: id })}
      />
      <TextField
        label={t('damageReports.field.responsibleText', 'Responsible, in words')}
        value={report.responsible_party}
        onChange={(responsible_party) => set({ responsible_party })}
      />
      <Combobox
        label={t('damageReports.field.addWitness', 'Add witness')}
        placeholder={t('damageReports.fromContacts', 'From the contacts')}
        disabled={!canEdit}
        value={null}
        options={options.filter(({ value }) => !witnesses.includes(value))}
        onChange={(id) => id && set({ witness_contact_ids: [...witnesses, id] })}
      />
      {known.length > 0 && (
        <ul className="whole people">
          {known.map(({ id, name, phone }) => (
            <li key={id}>
              <span className="grow clip">{name}</span>
              {phone && <small className="muted">{phone}</small>}
              {canEdit && (
                <IconButton
                  icon={X}
                  label={t('damageReports.remove', 'Remove {name}', { name })}
                  onClick={() => set({ witness_contact_ids: witnesses.filter((known) => known !== id) })}
                />
              )}
            </li>
          ))}
        </ul>
      )}
      <TextArea
        className="whole"
        label={t('damageReports.field.witnesses', 'Witnesses, in words')}
        rows={2}
        maxLength={textLimits.witnesses}
        value={report.witnesses ?? ''}
        onChange={(text) => set({ witnesses: text })}
      />
    </fieldset>
  )
}
