import { useState } from 'react'
import { type EntryKind, entryKinds, type FeedConfig } from '@/data/calendar'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Combobox, Dialog, InlineErrorMessage, TextField } from '@/shared/components'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import type { Project } from '@/types'
import { kindLabel } from '../kindLabel'
import './FeedsRoute.css'

interface FeedDialogProps {
  projects: readonly Project[]
  gear: readonly OwnedGearItem[]
  /** What the button says. */
  action: string
  title: string
  isBusy: boolean
  error: string | null
  onSubmit: (feed: { name: string; config: FeedConfig }) => void
  onClose: () => void
}

/** What a calendar for other applications holds. */
export function FeedDialog({
  projects,
  gear,
  action,
  title,
  isBusy,
  error,
  onSubmit,
  onClose,
}: FeedDialogProps) {
  const { t, locale } = useTranslation()
  const [name, setName] = useState('')
  const [types, setTypes] = useState<EntryKind[]>([...entryKinds])
  const [projectId, setProjectId] = useState<string | null>(null)
  const [gearId, setGearId] = useState<string | null>(null)
  const standardName =
    projects.find(({ id }) => id === projectId)?.name ||
    gear.find(({ id }) => id === gearId)?.label ||
    t('navigation.pages.calendar', 'Calendar')
  const submit = () =>
    onSubmit({
      name: name.trim() || standardName,
      config: {
        ...(!gearId && types.length < entryKinds.length && { types }),
        ...(projectId && { projectId }),
        ...(gearId && { gearId }),
        timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone,
        language: locale,
      },
    })
  const { leave, question } = useAskBeforeLeaving({
    isChanged: useIsChanged([name, types, projectId, gearId]),
    isBusy: isBusy,
    onClose,
  })
  return (
    <Dialog
      isOpen
      title={title}
      onClose={() => leave()}
      onSubmit={submit}
      actions={
        <>
          <Button onClick={() => leave()}>{t('ui.cancel', 'Cancel')}</Button>
          <Button type="submit" variant="primary" busy={isBusy} disabled={!gearId && !types.length}>
            {action}
          </Button>
        </>
      }
    >
      <TextField
        label={t('calendar.feeds.name', 'Name')}
        placeholder={standardName}
        maxLength={100}
        value={name}
        onChange={setName}
        autoComplete="off"
      />
      {projects.length > 0 && !gearId && (
        <Combobox
          label={t('calendar.feeds.project', 'Project')}
          placeholder={t('calendar.feeds.allProjects', 'All projects')}
          value={projectId}
          onChange={setProjectId}
          options={projects.map((project) => ({
            value: project.id,
            label: project.name || t('project.untitled', 'Untitled project'),
          }))}
        />
      )}
      {gear.length > 0 && !projectId && (
        <Combobox
          label={t('calendar.feeds.gear', 'Only one item of own gear')}
          placeholder={t('calendar.feeds.noGear', 'Everything')}
          value={gearId}
          onChange={setGearId}
          options={gear.map(({ id, label, name: itemName }) => ({
            value: id,
            label: label || itemName || id,
          }))}
        />
      )}
      {!gearId && (
        <fieldset className="feed-kinds">
          <legend>{t('calendar.filter.kinds', 'Show')}</legend>
          {entryKinds.map((kind) => (
            <Checkbox
              key={kind}
              checked={types.includes(kind)}
              onChange={(isOn) =>
                setTypes((before) => entryKinds.filter((one) => (one === kind ? isOn : before.includes(one))))
              }
            >
              {kindLabel(kind, t)}
            </Checkbox>
          ))}
        </fieldset>
      )}
      <InlineErrorMessage message={error} />
      {question}
    </Dialog>
  )
}
