import { Download, Upload } from 'lucide-react'
import { useRef, useState } from 'react'
import {
  applyImportedSettings,
  buildRateRulesFile,
  parseRateRulesImport,
  type RateRules as Rules,
} from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, FileInput } from '@/shared/components'
import {
  HoursFields,
  OtherFields,
  OvertimeTiers,
  SurchargeFields,
  TravelRules,
  useRateRulesForm,
} from '@/shared/components/rate-rules'
import { useOwnButton } from '@/shared/hooks/ui/usePageAction'
import { useTablistKeyboardNav } from '@/shared/hooks/ui/useTablistKeyboardNav'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { Project } from '@/types'
import { setRateRules } from '../budgetEdits'
import { useCountedRules } from './useCountedRules'
import './RateRules.css'

const sections = ['hours', 'overtime', 'surcharges', 'travel', 'other'] as const
type Section = (typeof sections)[number]

const fieldsOf = {
  hours: HoursFields,
  overtime: OvertimeTiers,
  surcharges: SurchargeFields,
  travel: TravelRules,
  other: OtherFields,
}

/** The working conditions that the budget counts with. */
export function RateRules({ project }: { project: Project }) {
  const { t, tPlural } = useTranslation()
  const [section, setSection] = useState<Section>('hours')
  const file = useRef<HTMLInputElement>(null)
  const rateRules = useCountedRules(project)
  const rules = useRateRulesForm({
    isOpen: true,
    rateRules,
    onSave: (changed: Rules) => {
      setRateRules(project.id, changed)
      showToast({ type: 'success', message: t('billing.rateRules.saved', 'Rate rules saved') })
    },
  })
  useOwnButton(rules.isChanged)
  const labels: Record<Section, string> = {
    hours: t('billing.rateRules.tabs.hours', 'Working hours'),
    overtime: t('billing.rateRules.tabs.overtime', 'Overtime'),
    surcharges: t('billing.rateRules.tabs.surcharges', 'Surcharges'),
    travel: t('billing.rateRules.tabs.travel', 'Travel days'),
    other: t('billing.rateRules.tabs.other', 'More'),
  }
  const { tablistRef, onKeyDown, getTabIndex } = useTablistKeyboardNav({
    tabIds: sections,
    activeId: section,
    onSelect: (id) => setSection(id as Section),
  })
  const importFile = async (chosen: File) => {
    try {
      const count = applyImportedSettings(rules.setField, parseRateRulesImport(await chosen.text()))
      showToast({
        type: 'info',
        message: tPlural('billing.rateRules.imported', count, {
          one: '{count} rule read. Save it to use it.',
          other: '{count} rules read. Save them to use them.',
        }),
      })
    } catch (error) {
      reportWarn({ message: 'Rate rules could not be read', error, source: 'RateRules' })
      const isNewer = error instanceof Error && error.message === 'UNSUPPORTED_VERSION'
      showToast({
        type: 'error',
        message: isNewer
          ? t(
              'billing.rateRules.newer',
              'A newer version wrote this file. Update first, then import it again.',
            )
          : t('billing.rateRules.unreadable', '{name} holds no rate rules. Nothing was changed.', {
              name: chosen.name,
            }),
      })
    }
  }
  const exportFile = () => {
    const text = buildRateRulesFile(rules.form)
    void saveFile(new Blob([text], { type: 'application/json' }), 'rate-rules.json')
  }
  const Fields = fieldsOf[section]
  return (
    <form
      className="ui-card rate-rules"
      noValidate
      onSubmit={(event) => {
        event.preventDefault()
        rules.handleSubmit()
      }}
    >
      <div
        ref={tablistRef}
        role="tablist"
        className="ui-tabs"
        aria-label={t('billing.rateRules.tabsAria', 'Rate rule sections')}
        onKeyDown={onKeyDown}
      >
        {sections.map((id) => (
          <button
            key={id}
            type="button"
            role="tab"
            data-tab-id={id}
            className="ui-tab"
            id={`rr-tab-${id}`}
            aria-controls={`rr-panel-${id}`}
            aria-selected={id === section}
            tabIndex={getTabIndex(id)}
            onClick={() => setSection(id)}
          >
            {labels[id]}
          </button>
        ))}
      </div>
      <div role="tabpanel" id={`rr-panel-${section}`} aria-labelledby={`rr-tab-${section}`} className="panel">
        <Fields rules={rules} />
      </div>
      <footer>
        <Button data-edits icon={Upload} variant="quiet" onClick={() => file.current?.click()}>
          {t('billing.rateRules.import', 'Import')}
        </Button>
        <Button icon={Download} variant="quiet" onClick={exportFile}>
          {t('billing.rateRules.export', 'Export')}
        </Button>
        <FileInput
          ref={file}
          label={t('billing.rateRules.file', 'File with rate rules')}
          accept=".json,application/json"
          onChoose={(chosen) => void importFile(chosen)}
        />
        <span className="grow" />
        <Button data-edits type="submit" variant="primary" disabled={!rules.isChanged}>
          {t('ui.save', 'Save')}
        </Button>
      </footer>
    </form>
  )
}
