import { looksLikeEmail } from '@/data/contacts'
import type { PublicGearRequest } from '@/data/rental-houses'
import { useTranslation } from '@/i18n'
import { FormDialog, TextArea, TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { showToast } from '@/shared/services/showToast'

interface GearRequestDialogProps {
  houseName: string
  items: PublicGearRequest['requested_items']
  /** The days for which the visitor has looked. */
  days: { start: string; end: string }
  onSend: (request: PublicGearRequest) => Promise<void>
  onSent: () => void
  onClose: () => void
}

const blank: Omit<PublicGearRequest, 'requested_items' | 'requester_language'> = {
  requester_name: '',
  requester_email: '',
  requester_phone: '',
  requester_company: '',
  project_title: '',
  shoot_start: '',
  shoot_end: '',
  message: '',
}

/** Who asks for the chosen gear, and for which days. */
export function GearRequestDialog({
  houseName,
  items,
  days,
  onSend,
  onSent,
  onClose,
}: GearRequestDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const offline = useOfflineReason()
  const form = useDraft(
    { ...blank, shoot_start: days.start, shoot_end: days.end },
    {
      name: 'gearRequest',
      check: ({ requester_name, requester_email, shoot_start, shoot_end }) => ({
        requester_name: !requester_name.trim() && t('rentalCatalogue.needsName', 'Write your name.'),
        requester_email:
          !looksLikeEmail(requester_email) &&
          t('rentalCatalogue.needsEmail', 'The answer goes to this address: name@example.com.'),
        shoot_start: !shoot_start && t('rentalCatalogue.needsDay', 'Choose the first day.'),
        shoot_end:
          shoot_end < shoot_start &&
          t('rentalCatalogue.needsEnd', 'Choose a day that is not before the first.'),
      }),
      save: async (_, whole) => {
        await onSend({ ...whole, requester_language: locale, requested_items: items })
        onSent()
        showToast({
          type: 'success',
          message: t('rentalCatalogue.sent', 'Request sent to {name}', { name: houseName }),
        })
      },
    },
  )
  return (
    <FormDialog
      form={form}
      width={560}
      title={t('rentalCatalogue.request', 'Request gear')}
      action={t('rentalCatalogue.send', 'Send request')}
      disabledReason={offline}
      summary={tPlural('rentalCatalogue.chosen', items.length, {
        one: '{count} entry',
        other: '{count} entries',
      })}
      onClose={onClose}
    >
      <div className="request-form">
        <TextField
          label={t('rentalCatalogue.name', 'Name')}
          autoComplete="name"
          {...form.field('requester_name')}
        />
        <TextField
          type="email"
          label={t('rentalCatalogue.email', 'Email')}
          autoComplete="email"
          {...form.field('requester_email')}
        />
        <TextField
          type="tel"
          label={t('rentalCatalogue.phone', 'Phone')}
          autoComplete="tel"
          {...form.field('requester_phone')}
        />
        <TextField
          label={t('rentalCatalogue.company', 'Company')}
          autoComplete="organization"
          {...form.field('requester_company')}
        />
        <TextField
          className="wide"
          label={t('rentalCatalogue.project', 'Project')}
          autoComplete="off"
          {...form.field('project_title')}
        />
        <DayField label={t('rentalCatalogue.from', 'First shoot day')} {...form.field('shoot_start')} />
        <DayField label={t('rentalCatalogue.to', 'Last shoot day')} {...form.field('shoot_end')} />
        <TextArea
          className="wide"
          label={t('rentalCatalogue.message', 'Message')}
          {...form.field('message')}
        />
      </div>
    </FormDialog>
  )
}
