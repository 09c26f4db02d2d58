import { patchProfile, useCompanies, useIssuer } from '@/core/companies'
import { standardEmailTexts, validateEmailDefaults } from '@/data/companies'
import type { MailDefaults } from '@/data/records/preference-sections/invoiceEmailDefaults'
import { useDraft } from '@/shared/hooks/forms/useDraft'

const empty = { senderName: '', replyTo: '', signature: '', ccSelf: false }

/** What mails begin with. It saves itself, into the books that were open when it was typed. */
export function useEmailDefaultsModel() {
  const { activeCompanyId } = useCompanies()
  const { mail } = useIssuer()
  const form = useDraft<Required<MailDefaults>>(
    { ...empty, ...standardEmailTexts, ...mail },
    {
      name: null,
      savesItself: true,
      check: (values) => {
        const faults = validateEmailDefaults(values)
        return {
          replyTo: faults.includes('INVALID_REPLY_TO') && 'INVALID_REPLY_TO',
          subject: faults.includes('SUBJECT_TOO_LONG') && 'SUBJECT_TOO_LONG',
        }
      },
      save: (changes) =>
        patchProfile({ preferences: { invoiceEmailDefaults: { ...mail, ...changes } } }, activeCompanyId),
    },
  )
  return { values: form.values, setField: form.set, validation: validateEmailDefaults(form.values) }
}
