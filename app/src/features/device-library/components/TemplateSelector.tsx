import { type DeviceTemplate, deviceTemplateService, SchemaLoader, templateLabel } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'

interface TemplateSelectorProps {
  /** Offers the templates of this category only; without one, those of all. */
  category?: string
  value: string | null
  onChange: (templateId: string | null) => void
}

/** Something like the device to be described, to begin with. */
export function TemplateSelector({ category, value, onChange }: TemplateSelectorProps) {
  const { t } = useTranslation()
  const templates: Record<string, DeviceTemplate> = Object.assign(
    {},
    ...(category ? [category] : SchemaLoader.getCategories()).map(
      deviceTemplateService.getTemplatesByCategory,
    ),
  )
  return (
    <Select
      label={t('library.template', 'Template (optional)')}
      value={value ?? ''}
      placeholder={t('library.noTemplate', 'No template')}
      onChange={(id) => onChange(id || null)}
      options={[
        { value: '', label: t('library.noTemplate', 'No template') },
        ...Object.values(templates).map((template) => ({
          value: template.id,
          label: templateLabel(t, template),
        })),
      ]}
    />
  )
}
