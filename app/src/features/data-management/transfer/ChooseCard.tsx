/*
 * Lets somebody choose the folder of a card and the drives it goes to, then starts the copy.
 * Counting the folder fills the source step by step. The final count is checked against other
 * cards and opens the comparison with the ticked drives, which can name another folder than the
 * planned one. The start passes source, folder and drives to copyCard. After that it writes size
 * and folder name into the shooting day, unless the same files were found on another card.
 */
import { isReportedCopy } from '@common/sourceLabel'
import { HardDriveDownload, Plus } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import {
  copyCard,
  findOtherCard,
  keepDirectory,
  sessionForDay,
  surveyCard,
  updateShootingDay,
} from '@/core/data-management'
import { cardLabeledLike, offloadLimits } from '@/data/data-management'
import type { CardSurvey } from '@/data/offloads'
import type { Offload } from '@/data/records/offloads'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Notice } from '@/shared/components'
import { formatFileSize } from '@/shared/utils/fileSize'
import type { CardWithState } from '../cards/useDayCards'
import { useDriveWord } from '../drives/driveWords'
import { pickPlace, usePickDrive } from '../drives/usePickDrive'
import type { OpenDay } from '../wizard/useOffloadDay'
import { CardHead } from './CardHead'
import { CollisionNotice } from './CollisionNotice'
import { OtherCardNotice } from './OtherCardNotice'
import { useCollisions } from './useCollisions'
import './ChooseCard.css'

/**
 * The chosen folder. It is set as soon as the folder is picked, with zero files, and replaced with
 * each count that comes in.
 */
interface Source {
  id: string
  name: string
  survey: CardSurvey
  /**
   * False while files are still being counted. Until it is true, no other card is looked for, no
   * comparison with the drives runs and the main button stays disabled.
   */
  isCounted: boolean
  /** The copy of another card that has the same files: that one may still be in the reader. */
  other?: Offload | undefined
}

interface ChooseCardProps {
  offload: OpenDay
  current: CardWithState
  onTemplate: () => void
  /** Tells which card is copied: another one may have had this label. */
  onStarted: (cardId: string) => void
  onFailed: (error: unknown) => void
}

/** Another application writes into folders of its own. */
const hasOwnCopy = (offload: Offload | undefined) => offload !== undefined && !isReportedCopy(offload.id)

/**
 * Decimal gigabytes with three places: 1,234,567,890 bytes become 1234.57 million, rounded to
 * 1235, which gives 1.235.
 */
const inGigabytes = (bytes: number) => Math.round(bytes / 1e6) / 1000

/** Asks from which folder a card is copied, and to which drives. */
export function ChooseCard({ offload, current, onTemplate, onStarted, onFailed }: ChooseCardProps) {
  const { t, tPlural, locale } = useTranslation()
  const wordOf = useDriveWord()
  const { dataProject, day, drives, template, folderOf, refreshDrives, reconnectDrives } = offload
  const { addDrive } = usePickDrive(dataProject, drives)
  const { card } = current
  const [source, setSource] = useState<Source | null>(null)
  const [isStarting, setIsStarting] = useState(false)
  /** What somebody ticked or not; otherwise all drives that lack the card. */
  const [ticked, setTicked] = useState<Readonly<Record<string, boolean>>>({})
  // Id of the folder chosen last. Counts are shown only while their own id is still in here, so
  // those of an earlier folder can't replace the ones of a later choice.
  const latest = useRef<string>(null)
  // Has nothing to set up, only to clean up: once the component is gone no id matches, and a count
  // that is still running ends without setting state.
  useEffect(
    () => () => {
      latest.current = null
    },
    [],
  )

  // A drive with no entry in the map gives undefined and so counts as lacking the card. So does
  // one whose copy is bad or was stopped.
  const lacksIt = drives.filter(({ handleId }) => {
    const state = current.drives.get(handleId)
    return state !== 'whole' && state !== 'reported'
  })
  // A tick set by hand wins, also when it is false, because ?? only passes over a missing entry.
  // Without one, the drives that lack the card are ticked, or all of them when none lacks it. Of
  // two drives where one has the card whole, just the other begins ticked; when both have it, both
  // do.
  const isTicked = ({ handleId }: { handleId: string }) =>
    ticked[handleId] ?? (lacksIt.length ? lacksIt.some((drive) => drive.handleId === handleId) : true)
  // A drive that goes offline leaves the copy but keeps its entry in ticked, so the choice holds
  // when it is back.
  const chosen = drives.filter((drive) => drive.isOnline && isTicked(drive))
  const planned = folderOf(card.id)
  // A card that already has a planned folder can be copied without a template.
  const lacksTemplate = !template && !planned
  // Files that were found on another card never make this true. Their copy starts from
  // OtherCardNotice, which asks for a drive and a folder only.
  const isReady = Boolean(source?.isCounted && !source.other && planned && chosen.length)
  // Gets no source id before the count is final. An undefined report keeps the main button
  // disabled, whereas null, a comparison that failed, lets the copy start with a warning.
  const collisions = useCollisions(source?.isCounted ? source.id : undefined, planned, chosen)
  // The report's folder goes before the planned one. While there is no report the two are the
  // same, so neither the notice about another folder nor isSecond can apply.
  const folder = collisions?.folder ?? planned
  /** The planned folder has the copy of this card, and another one is in the reader. */
  const isSecond =
    isReady && folder !== planned && current.standing !== 'same-files' && hasOwnCopy(current.offload)
  const other = source?.other
  // Drives with a handle that are offline at the moment. The button below passes exactly these to
  // reconnectDrives.
  const needsPermission = drives.filter(({ handle, isOnline }) => handle && !isOnline)

  // Picks a folder and counts it. When the picker returns nothing, the former source stays as it
  // was; an error clears the source and goes to onFailed.
  async function choose() {
    try {
      const handle = await pickPlace('card', 'read')
      if (!handle) return
      const id = await keepDirectory(handle)
      // Must come before the first call of show, which drops whatever doesn't carry this id.
      latest.current = id
      const show = (survey: CardSurvey, isCounted: boolean) => {
        if (latest.current !== id) return
        const other = isCounted ? findOtherCard(survey, card, day) : undefined
        setSource({ id, name: handle.name, survey, isCounted, other })
      }
      // Shows the name of the folder at once. With isCounted false, the zeros read as a count that
      // has just begun and can't start a copy.
      show({ files: 0, bytes: 0 }, false)
      let isCounted = false
      const survey = await surveyCard(id, (soFar) => {
        if (!isCounted) show(soFar, false) // A late interim count can arrive after the final one.
      })
      isCounted = true
      show(survey, true)
    } catch (error) {
      setSource(null)
      onFailed(error)
    }
  }

  // Starts the copy and then records it in the day. The order matters: if copyCard throws, the day
  // stays unchanged and onStarted isn't called.
  async function start() {
    if (!source || !folder || isStarting) return
    setIsStarting(true)
    // A second card with this label is copied under a record of its own. The entry added to the
    // day below is made from the same object, so copy and entry share one id.
    const copied = isSecond ? cardLabeledLike(card) : card
    try {
      await copyCard({
        card: copied,
        dataProject,
        folder,
        sourceRoot: source.id,
        sourceName: source.name,
        sameFilesAs: source.other?.cardLabel,
        transferSessionId: sessionForDay(day, dataProject, chosen).id,
        destinations: chosen.map(({ handleId, label }) => ({ root: handleId, label })),
      })
      // The day's report tells how much was shot, and counts no card twice.
      if (!source.other) {
        // True when the folder name no longer follows from the plan, or when another card of the
        // day has the same label.
        const hasTwin =
          folder !== planned ||
          day.cards.some(({ id, cardLabel }) => id !== card.id && cardLabel === card.cardLabel)
        // A sourcePath that the card already has is kept. Otherwise the last part of the folder is
        // taken: for ['Day 1', 'A001-2'] that is 'A001-2'.
        const known = {
          sizeGb: inGigabytes(source.survey.bytes),
          // Of two cards with one label the report says which folder has which.
          ...(hasTwin && !copied.sourcePath && { sourcePath: folder.at(-1) }),
        }
        // Works on the day as it is at the time of the update, not on the one this component was
        // rendered with. Because of flatMap one entry can become two: from A001 and B001, a second
        // A001 makes A001, A001, B001, and the first keeps its own data.
        updateShootingDay(day.id, (now) => ({
          ...now,
          cards: now.cards.flatMap((entry) => {
            if (entry.id !== card.id) return entry
            return isSecond ? [entry, { ...copied, ...known }] : { ...entry, ...known }
          }),
        }))
      }
      // The id of the new record when a second card was added, otherwise that of the card on
      // screen.
      onStarted(copied.id)
    } catch (error) {
      onFailed(error)
    } finally {
      setIsStarting(false)
    }
  }

  const noTemplate = t('dataManagement.choose.noTemplate', 'The folder template was deleted. Choose another')
  return (
    <section className="ui-card choose-card">
      <CardHead card={card} fact={card.cameraName} />
      <h3>{t('dataManagement.choose.from', 'From')}</h3>
      <div className="source">
        {source ? (
          <div className="grow">
            <b className="clip">{source.name}</b>
            <p className="secondary" aria-live="polite">
              {tPlural('dataManagement.fileCount', source.survey.files, {
                one: '{count} file',
                other: '{count} files',
              })}
              , {formatFileSize(source.survey.bytes, locale)}
              {'. '}
              {source.isCounted
                ? t('dataManagement.choose.compare', 'The camera should show the same.')
                : t('dataManagement.copy.counting', 'Counting files')}
            </p>
          </div>
        ) : (
          <p className="grow secondary">
            {t('dataManagement.choose.plugIn', 'Plug the card in and choose its top folder.')}
          </p>
        )}
        {!other && (
          <Button variant={source ? 'default' : 'primary'} onClick={() => void choose()}>
            {source
              ? t('dataManagement.choose.another', 'Choose another')
              : t('dataManagement.choose.card', 'Choose card')}
          </Button>
        )}
      </div>
      {other && (
        <OtherCardNotice
          other={other}
          isBusy={isStarting}
          onChoose={() => void choose()}
          onCopy={chosen.length && folder ? () => void start() : undefined}
        />
      )}
      <h3>{t('dataManagement.choose.to', 'To')}</h3>
      <ul>
        {drives.map((drive) => (
          <li key={drive.handleId}>
            <Checkbox
              checked={drive.isOnline && isTicked(drive)}
              disabled={!drive.isOnline}
              onChange={(isOn) => setTicked((all) => ({ ...all, [drive.handleId]: isOn }))}
            >
              <span className="drive">
                <b className="clip">{drive.label}</b>
                <small className="muted">{folder?.join(' / ')}</small>
              </span>
            </Checkbox>
            <span className="secondary">{wordOf(drive)}</span>
          </li>
        ))}
      </ul>
      <div className="line">
        {needsPermission.length > 0 && (
          <Button onClick={() => void reconnectDrives(needsPermission)}>
            {t('dataManagement.drives.allow', 'Let Kelvora use the drives again')}
          </Button>
        )}
        {drives.length < offloadLimits.drives && (
          <Button variant="quiet" icon={Plus} onClick={() => void addDrive().then(refreshDrives)}>
            {t('dataManagement.drives.add', 'Add a drive')}
          </Button>
        )}
      </div>
      {isReady && folder !== planned && (
        <Notice>
          {isSecond
            ? t(
                'dataManagement.choose.second',
                '{card} was copied before, and this is another card. The day gets a second one with this label.',
                { card: card.cardLabel },
              )
            : t(
                'dataManagement.choose.taken',
                'Another card lies in {planned} already. This one goes into {folder}.',
                { planned: planned?.at(-1) ?? '', folder: folder?.at(-1) ?? '' },
              )}
        </Notice>
      )}
      {isReady && <CollisionNotice report={collisions} />}
      {lacksTemplate && (
        <Notice
          tone="warning"
          actions={
            <Button onClick={onTemplate}>
              {t('dataManagement.choose.template', 'Choose folder template')}
            </Button>
          }
        >
          {noTemplate}
        </Notice>
      )}
      <footer>
        <span className="grow secondary">
          {t('dataManagement.choose.safe', 'Every file is read back. Nothing on the drives is overwritten.')}
        </span>
        <Button
          variant={source && !other ? 'primary' : 'default'}
          className="go"
          icon={HardDriveDownload}
          busy={isStarting}
          disabled={!lacksTemplate && (!isReady || collisions === undefined)}
          disabledReason={lacksTemplate ? noTemplate : undefined}
          onClick={() => void start()}
        >
          {tPlural('dataManagement.choose.go', chosen.length, {
            one: 'Copy to {count} drive',
            other: 'Copy to {count} drives',
          })}
        </Button>
      </footer>
    </section>
  )
}
