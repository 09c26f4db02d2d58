import { FileText, X } from 'lucide-react'
import { useState } from 'react'
import { addContacts } from '@/core/contacts'
import { offerUndo } from '@/core/records'
import { roleToDepartment } from '@/data/collab'
import { withReach } from '@/data/contacts'
import { type Translate, useTranslation } from '@/i18n'
import {
  Badge,
  Button,
  Checkbox,
  Dialog,
  FileUploader,
  IconButton,
  Notice,
  ProgressBar,
  Table,
  ToggleSwitch,
} from '@/shared/components'
import { numberFormat } from '@/shared/utils/numberFormat'
import { type Candidate, type ImportedField, importedFields, useContactImport } from './useContactImport'
import './ImportDialog.css'

const shownAtOnce = 100
const shownErrors = 20
const steps = ['files', 'fields', 'preview'] as const

const fieldLabel = (t: Translate, field: ImportedField): string => {
  switch (field) {
    case 'email':
      return t('contacts.email', 'Email')
    case 'phone':
      return t('contacts.phone', 'Phone')
    case 'address':
      return t('contacts.address', 'Address')
    case 'department':
      return t('contacts.departments', 'Department')
    case 'role':
      return t('contacts.role', 'Role')
    case 'company':
      return t('contacts.company', 'Company')
    case 'vatId':
      return t('contacts.vatId', 'VAT ID')
    case 'notes':
      return t('contacts.notes', 'Notes')
  }
}

/** Takes people over from other address books: files, then fields, then who. */
export function ImportDialog({ onClose }: { onClose: () => void }) {
  const { t, tPlural, locale } = useTranslation()
  const [step, setStep] = useState<(typeof steps)[number]>('files')
  const contacts = useContactImport()
  const { files, candidates, chosen } = contacts
  const count = (number: number) => numberFormat(locale).format(number)
  const place = steps.indexOf(step)

  const add = () => {
    const isWanted = (field: ImportedField) => contacts.fields.has(field)
    const wanted = (person: Candidate, field: 'department' | 'role' | 'company' | 'vatId' | 'notes') =>
      isWanted(field) ? person[field] : ''
    const changes = addContacts(
      chosen.map((person) => {
        const role = wanted(person, 'role')
        const vatId = wanted(person, 'vatId')
        return {
          name: person.name,
          type: person.type,
          ...withReach(isWanted('email') ? person.emails : [], isWanted('phone') ? person.phones : []),
          ...(isWanted('address') && person.address),
          ...(role && { role, defaultRole: role, roles: [role] }),
          department: roleToDepartment(wanted(person, 'department')) ?? wanted(person, 'department'),
          company: wanted(person, 'company'),
          ...(vatId && { vat_id: vatId }),
          notes: wanted(person, 'notes'),
        }
      }),
    )
    offerUndo(
      tPlural(
        'contacts.import.done',
        chosen.length,
        { one: '{count} contact imported', other: '{count} contacts imported' },
        { count: count(chosen.length) },
      ),
      changes,
    )
    onClose()
  }
  const next = () => {
    if (step === 'preview') add()
    else setStep(steps[place + 1] ?? 'preview')
  }
  const canGoOn = !contacts.isReading && (step === 'preview' ? chosen.length > 0 : candidates.length > 0)
  return (
    <Dialog
      isOpen
      keepOpenOutside
      width={760}
      onClose={onClose}
      onSubmit={() => canGoOn && next()}
      title={t('contacts.import.title', 'Import contacts')}
      summary={
        candidates.length > 0 &&
        tPlural(
          'contacts.import.found',
          candidates.length,
          { one: '{count} contact found', other: '{count} contacts found' },
          { count: count(candidates.length) },
        )
      }
      actions={
        <>
          <Button onClick={() => (place ? setStep(steps[place - 1] ?? 'files') : onClose())}>
            {place ? t('contacts.import.back', 'Back') : t('ui.cancel', 'Cancel')}
          </Button>
          <Button type="submit" variant="primary" disabled={!canGoOn}>
            {step === 'preview'
              ? tPlural(
                  'contacts.import.add',
                  chosen.length,
                  { one: 'Import {count} contact', other: 'Import {count} contacts' },
                  { count: count(chosen.length) },
                )
              : t('contacts.import.next', 'Next')}
          </Button>
        </>
      }
    >
      <div className="contacts-import">
        {step === 'files' && (
          <>
            <FileUploader
              multiple
              accept=".vcf,.csv,.txt,text/vcard,text/x-vcard,text/csv,text/plain"
              label={t('contacts.import.drop', 'Drop vCards or CSV files here')}
              hint={t(
                'contacts.import.hint',
                'Phones, mail programs and address books in the web export them. Save a crew list as CSV in your spreadsheet first.',
              )}
              onFiles={contacts.addFiles}
            />
            <ul>
              {files.map(({ id, name, contacts: found, errors, unread = [], progress }) => (
                <li key={id}>
                  <div className="file">
                    <FileText />
                    <span className="grow clip">{name}</span>
                    {progress === undefined ? (
                      <span className="muted">{count(found.length)}</span>
                    ) : (
                      <ProgressBar
                        value={progress}
                        label={t('contacts.import.reading', 'Reading {name}', { name })}
                      />
                    )}
                    <IconButton
                      icon={X}
                      size="sm"
                      label={t('contacts.removeWord', 'Remove {word}', { word: name })}
                      onClick={() => contacts.removeFile(id)}
                    />
                  </div>
                  {unread.length > 0 && (
                    <p className="muted">
                      {t('common.unreadColumns', 'Not read: {columns}', { columns: unread.join(', ') })}
                    </p>
                  )}
                  {errors.length > 0 && (
                    <Notice tone={found.length ? 'warning' : 'error'}>
                      {errors.slice(0, shownErrors).map((error, index) => (
                        // biome-ignore lint/suspicious/noArrayIndexKey: two cards may have the same fault
                        <p key={index}>{error}</p>
                      ))}
                      {errors.length > shownErrors &&
                        t('contacts.import.moreErrors', 'and {count} more', {
                          count: errors.length - shownErrors,
                        })}
                    </Notice>
                  )}
                </li>
              ))}
            </ul>
          </>
        )}
        {step === 'fields' && (
          <>
            <ToggleSwitch label={t('contacts.name', 'Name')} checked disabled onChange={() => {}} />
            {importedFields.map((field) => (
              <ToggleSwitch
                key={field}
                label={fieldLabel(t, field)}
                checked={contacts.fields.has(field)}
                onChange={() => contacts.toggleField(field)}
              />
            ))}
          </>
        )}
        {step === 'preview' && (
          <>
            <Checkbox
              checked={contacts.areAllChosen}
              indeterminate={!contacts.areAllChosen && chosen.length > 0}
              onChange={contacts.toggleAll}
            >
              {t('contacts.import.allNew', 'All who are new')}
            </Checkbox>
            <Table
              label={t('contacts.import.preview', 'Found contacts')}
              rows={candidates.slice(0, shownAtOnce)}
              columns={[
                {
                  id: 'name',
                  label: t('contacts.name', 'Name'),
                  render: (person) => (
                    <Checkbox checked={contacts.isChosen(person)} onChange={() => contacts.toggle(person.id)}>
                      {person.name}
                    </Checkbox>
                  ),
                },
                {
                  id: 'email',
                  label: t('contacts.email', 'Email'),
                  isExtra: true,
                  render: ({ email }) => email,
                },
                {
                  id: 'phone',
                  label: t('contacts.phone', 'Phone'),
                  isExtra: true,
                  render: ({ phone }) => phone,
                },
                {
                  id: 'file',
                  label: t('contacts.import.file', 'File'),
                  isExtra: true,
                  render: ({ fileName }) => fileName,
                },
                {
                  id: 'status',
                  label: t('contacts.import.status', 'Status'),
                  render: ({ isKnown }) =>
                    isKnown ? (
                      <Badge tone="warning">{t('contacts.import.known', 'Known')}</Badge>
                    ) : (
                      <span className="muted">{t('contacts.import.new', 'New')}</span>
                    ),
                },
              ]}
            />
            {candidates.length > shownAtOnce && (
              <p className="muted">
                {t(
                  'contacts.import.shown',
                  '{shown} of {count} are shown. The others are imported as well.',
                  {
                    shown: shownAtOnce,
                    count: count(candidates.length),
                  },
                )}
              </p>
            )}
          </>
        )}
      </div>
    </Dialog>
  )
}
