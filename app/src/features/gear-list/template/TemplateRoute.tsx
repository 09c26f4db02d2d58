/*
 * Decides between the template's gear, nothing yet, and a message that the template is missing.
 * The record is looked up first, so a template that is already known shows without waiting for the
 * load to finish.
 */
import { useNavigate, useParams } from 'react-router'
import { useRecord } from '@/core/records'
import { useIsStateLoaded } from '@/core/state'
import { templates } from '@/data/records/templates'
import { useTranslation } from '@/i18n'
import { MissingRecord } from '@/shared/components/MissingRecord'
import { TemplateGear } from './TemplateGear'

/** The gear of the template that the address names. */
export default function TemplateRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { templateId = '' } = useParams()
  const isLoaded = useIsStateLoaded()
  const isThere = useRecord(templates, templateId) !== undefined
  // The key mounts a fresh component for another template, so local state such as an open dialog
  // does not carry over.
  if (isThere) return <TemplateGear key={templateId} templateId={templateId} />
  // Before loading ends, a missing record proves nothing, and the message would flash up wrongly.
  if (!isLoaded) return null
  return (
    <MissingRecord
      title={t('templates.missing.title', 'This template is not here')}
      description={t(
        'templates.missing.text',
        'It was deleted, or belongs to another account. One from another device may still be on its way.',
      )}
      action={{
        label: t('templates.showAll', 'Show all templates'),
        onClick: () => void navigate('/templates'),
      }}
    />
  )
}
