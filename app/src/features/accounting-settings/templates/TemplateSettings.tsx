import { Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { addTemplate, deleteTemplate, setDefaultTemplate, useTextTemplates } from '@/core/companies'
import { getRecords } from '@/core/records'
import { type InvoiceTemplate, invoiceTemplates } from '@/data/records/invoiceTemplates'
import { useTranslation } from '@/i18n'
import { Badge, Button, DeleteButton, IconButton } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useDeletion } from '@/shared/hooks/forms/useDeletion'
import { useOpenRecord } from '@/shared/hooks/forms/useOpenRecord'
import { TemplateForm } from './TemplateForm'

const isStored = ({ id }: InvoiceTemplate) => getRecords(invoiceTemplates).some((known) => known.id === id)

/** What mails and papers say around the lines. */
export default function TemplateSettings() {
  const { t } = useTranslation()
  const templates = useTextTemplates()
  const [edited, setEdited] = useState<Partial<InvoiceTemplate> | null>(null)
  const { record: opened, isGone } = useOpenRecord(templates, edited)
  const remove = useDeletion()
  return (
    <SettingsCard
      text={t(
        'accounting.templates.text',
        'What emails and papers say around the lines, in German and English.',
      )}
    >
      {templates.map((template) => (
        <SettingsRow
          key={template.id}
          title={
            <span className="line">
              <span className="clip">{template.name}</span>
              {template.isDefault && <Badge>{t('accounting.templates.default', 'Default')}</Badge>}
            </span>
          }
        >
          {!template.isDefault && (
            <Button size="sm" variant="quiet" onClick={() => setDefaultTemplate(template.id)}>
              {t('accounting.templates.makeDefault', 'Make default')}
            </Button>
          )}
          <IconButton
            icon={Pencil}
            label={t('accounting.templates.edit', 'Edit {name}', { name: template.name ?? '' })}
            onClick={() => setEdited(template)}
          />
          {isStored(template) && (
            <DeleteButton
              label={t('accounting.templates.delete', 'Delete {name}', { name: template.name ?? '' })}
              onDelete={() => remove(template.name, () => deleteTemplate(template.id))}
            />
          )}
        </SettingsRow>
      ))}
      <SettingsRow title="">
        <Button
          icon={Plus}
          onClick={() => setEdited({ slots: templates.find(({ isDefault }) => isDefault)?.slots })}
        >
          {t('accounting.templates.new', 'New template')}
        </Button>
      </SettingsRow>
      {opened && (
        <TemplateForm template={opened} isGone={isGone} onAdd={addTemplate} onClose={() => setEdited(null)} />
      )}
    </SettingsCard>
  )
}
