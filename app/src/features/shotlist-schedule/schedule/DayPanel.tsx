/*
 * Draws one planned day as a panel: a verdict on top, the department calls, then a list of blocks
 * and scenes in the order of the strips. The times come ready from the day that is handed in, so
 * this code turns them into clock times and words but plans nothing. Rows report presses upwards,
 * which strip is open being the caller's state. Menus and open scenes take the day, the other days
 * and the actions from a context instead, because the scene rows are memoized and would otherwise
 * hold outdated ones.
 */
import { timeText, wallTimeOf } from '@common/wallTime'
import {
  ArrowDown,
  ArrowUp,
  BookOpen,
  CalendarArrowDown,
  ChevronDown,
  Inbox,
  Pencil,
  Plus,
} from 'lucide-react'
import { createContext, memo, type ReactElement, use } from 'react'
import { updateShot } from '@/core/preproduction'
import { updateProject } from '@/core/projects'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { beginOf } from '@/data/preproduction/schedule'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { Button, Menu, Slate, SlateCell, Tape, TimeInput } from '@/shared/components'
import { WhoIsAt } from '@/shared/components/collab/WhoIsAt'
import { ActionsOnFirstPress } from '@/shared/components/OnFirstPress'
import { useFieldLock } from '@/shared/hooks/collab/useFieldLock'
import { classNames } from '@/shared/utils/classNames'
import { formatDate } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { NumberValue } from '../canvas/panel/NumberValue'
import { pagesOf } from '../script/pagesOf'
import { SceneTag } from '../shell/SceneTag'
import { useOpenView } from '../shell/useView'
import { GearBadge } from '../shots/GearBadge'
import { ShotOptionalToggle, ShotStatusButton } from '../shots/ShotStatusButton'
import { useShotList } from '../shots/shotList'
import { clockOn, departmentCallsOn, isSameStrip, type ScheduleDay, type Strip } from './scheduleDays'
import { aboutText, blockIcons, blockName, departmentLabel, driftText, durationText } from './scheduleWords'
import { useDayCallTimes } from './useDayCallTimes'
import type { StripActions } from './useStripActions'
import './DayPanel.css'

interface DayPanelProps {
  project: Project
  day: ScheduleDay
  /**
   * The days a scene can be moved to from its menu. The open day has to be the same object as in
   * this list, since the menu finds and disables it by identity.
   */
  days: readonly ScheduleDay[]
  actions: StripActions
  /**
   * The open scene, or null if none is; a new block is also placed after it.
   */
  stripId: string | null
  /**
   * Must stay the same function between draws: the comparison of the scene rows includes it, and a
   * new one each time would draw them all again.
   */
  onStrip: (id: string | null) => void
  onBlock: (block: Strip) => void
  /**
   * Without a strip the caller gets no place for the block, which happens when no strip of this
   * day is open.
   */
  onAddBlock: (after?: Strip) => void
}

/**
 * The part of the panel's properties that changes with nearly any edit and therefore bypasses the
 * rows.
 */
type Schedule = Pick<DayPanelProps, 'day' | 'days' | 'actions'>

/** What menus and open scenes read: as a property it would draw each row anew with every change of the schedule. */
const ScheduleContext = createContext<Schedule | null>(null)

function useSchedule(): Schedule {
  const schedule = use(ScheduleContext)
  // The context starts as null, so a row used outside the panel fails here with a clear message
  // rather than later on a missing day.
  if (!schedule) throw new Error('Rows of scenes stand in a DayPanel')
  return schedule
}

/** One day from its call to its wrap: how it goes, who begins when, and each shot with its time. */
export function DayPanel({
  project,
  day,
  days,
  actions,
  stripId,
  onStrip,
  onBlock,
  onAddBlock,
}: DayPanelProps) {
  const { t } = useTranslation()
  const { canEdit } = useShotList()
  // The handler takes the number of the day along with the new time, so the field below changes
  // the call of this day.
  const { handleCallTimeChange } = useDayCallTimes(project, project.id, { updateProject })
  const { drift, strips, plan } = day
  const calls = departmentCallsOn(project, day)
  // Being ahead gives a negative difference and isn't late; without a measurement there is nothing
  // to be late against.
  const isLate = !!drift && drift.deltaMins > 0
  // Null without a measurement, which the text below relies on to choose its wording. The clock
  // time is that of the day's time zone, not of the device.
  const last = drift && timeText(wallTimeOf(drift.asOf, day.timeZone).time)
  // Conditions that don't hold leave false in the list, and the filter drops them, so that joining
  // gives no empty parts between the dots.
  const facts = [
    day.eighths > 0 && pagesOf(day.eighths, t),
    day.needsLunch && t('preproduction.schedule.noLunch', 'No lunch yet'),
    day.isOvertime && t('preproduction.schedule.overtime', 'Overtime'),
    day.optionalMins > 0 &&
      t('preproduction.schedule.optional', '{time} of it optional', {
        time: durationText(t, day.optionalMins),
      }),
  ].filter(Boolean)
  // A measured drift goes before the plan: the headline then tells the drift and the line under it
  // the time of measurement. Without one the headline gives the planned length, and the line the
  // end of the day, or that nothing is planned if there are no strips. The facts follow in either
  // case.
  return (
    <section
      className="ui-card day-plan"
      aria-label={t('preproduction.shot.dayName', 'Day {number}', { number: day.number })}
    >
      <div className={classNames('verdict', (isLate || day.isOvertime || day.needsLunch) && 'asks')}>
        <div>
          <b>{drift ? driftText(t, drift) : aboutText(t, day.totalMins, day.isEstimated)}</b>
          <p>
            {last !== null
              ? t('preproduction.drift.asOf', 'Measured at {time}', { time: last })
              : strips.length
                ? t('preproduction.schedule.until', 'Until {time}', { time: clockOn(day, day.end) })
                : t('preproduction.schedule.nothing', 'Nothing planned yet')}
            {facts.length > 0 && ` · ${facts.join(' · ')}`}
          </p>
        </div>
        <TimeInput
          label={t('preproduction.schedule.call', 'Call')}
          value={day.callTime}
          onChange={(time) => handleCallTimeChange(day.number, time)}
        />
      </div>
      {plan.deptCallTimes && (
        <Slate>
          <SlateCell caption={t('preproduction.schedule.light', 'Light')}>{calls.light}</SlateCell>
          <SlateCell caption={t('preproduction.schedule.camera', 'Camera')}>{calls.camera}</SlateCell>
          <SlateCell caption={t('preproduction.schedule.director', 'Director')}>{calls.director}</SlateCell>
          {calls.others.map(
            ([department, time]) =>
              time && (
                <SlateCell key={department} caption={departmentLabel(t, department)}>
                  {time}
                </SlateCell>
              ),
          )}
        </Slate>
      )}
      <ScheduleContext value={{ day, days, actions }}>
        <ol>
          {strips.map((strip) =>
            strip.isBlock ? (
              <BlockRow
                key={strip.id}
                strip={strip}
                time={clockOn(day, strip.start)}
                onOpen={() => onBlock(strip)}
              />
            ) : (
              <SceneRow
                key={strip.id}
                strip={strip}
                time={clockOn(day, strip.start)}
                isOpen={strip.id === stripId}
                onStrip={onStrip}
              />
            ),
          )}
        </ol>
      </ScheduleContext>
      {canEdit && (
        <div className="add">
          <Button icon={Plus} onClick={() => onAddBlock(strips.find(({ id }) => id === stripId))}>
            {t('preproduction.block.add', 'Add block')}
          </Button>
        </div>
      )}
    </section>
  )
}

function BlockRow({ strip, time, onOpen }: { strip: Strip; time: string; onOpen: () => void }) {
  const { t } = useTranslation()
  // The first shot of the strip is the record of the block itself; without one there is nothing to
  // name or open.
  const [block] = strip.shots
  if (!block) return null
  // Two fallbacks: a block without a kind counts as "other", and a kind without an icon of its own
  // gets the pencil.
  const Icon = blockIcons[block.padding_type ?? 'other'] ?? Pencil
  return (
    <li className="block">
      <button type="button" onClick={onOpen}>
        <time>{time}</time>
        <Icon />
        <span className="grow clip">{blockName(t, block)}</span>
        <small>{durationText(t, strip.end - strip.start)}</small>
      </button>
    </li>
  )
}

interface SceneRowProps {
  strip: Strip
  /** When it begins. */
  time: string
  /**
   * Comes from the panel, so opening one scene closes the one before: a single id is kept.
   */
  isOpen: boolean
  /**
   * Called with the id to open a scene and with null to close the open one.
   */
  onStrip: (id: string | null) => void
}

/** Drawn again only when something changes in that scene. */
const SceneRow = memo(
  function SceneRow({ strip, time, isOpen, onStrip }: SceneRowProps) {
    const { t, tPlural } = useTranslation()
    const { scene, shots } = strip
    // Three of five completed shots read as "3 of 5 shots", while with none completed just "5
    // shots" is shown. The row is marked as done when both numbers are equal.
    const done = shots.filter(({ shot_status }) => shot_status === 'completed').length
    const count = tPlural('preproduction.scene.shots', shots.length, {
      one: '{count} shot',
      other: '{count} shots',
    })
    return (
      <li className={classNames('scene', done === shots.length && 'is-done')}>
        <div className="line">
          <button type="button" aria-expanded={isOpen} onClick={() => onStrip(isOpen ? null : strip.id)}>
            <time>{time}</time>
            {scene && <SceneTag scene={scene} />}
            <span className="words">
              <b className="clip">
                {scene?.name || scene?.heading || t('preproduction.shots.noScene', 'Without a scene')}
              </b>
              <small className="clip">
                {[done ? t('preproduction.schedule.done', '{done} of {count}', { done, count }) : count]
                  .concat(strip.eighths > 0 ? pagesOf(strip.eighths, t) : [])
                  .concat(strip.castNames.join(', ') || [])
                  .join(' · ')}
              </small>
            </span>
            <ChevronDown />
          </button>
          <ActionsOnFirstPress label={t('ui.more', 'More')}>
            {(trigger) => <SceneMenu strip={strip} trigger={trigger} />}
          </ActionsOnFirstPress>
        </div>
        {isOpen && <OpenScene strip={strip} />}
      </li>
    )
  },
  (before, after) =>
    before.time === after.time &&
    before.isOpen === after.isOpen &&
    before.onStrip === after.onStrip &&
    isSameStrip(before.strip, after.strip),
)

/**
 * Drawn on the first press and open from the start, so a long day doesn't carry a closed menu for
 * each scene.
 */
function SceneMenu({ strip, trigger }: { strip: Strip; trigger: ReactElement }) {
  const { t } = useTranslation()
  const openScript = useOpenView('script')
  const openShots = useOpenView('shotlist')
  // Read from the context because the memoized row above isn't drawn again when only the rest of
  // the schedule changes.
  const { day, days, actions } = useSchedule()
  // The row may hold the strip of an earlier schedule, which looks the same.
  const place = day.strips.findIndex(({ id }) => id === strip.id)
  // The actions get the strip of the present schedule, looked up by id. The row's own is used if
  // the day no longer has it.
  const current = day.strips[place] ?? strip
  const ids = current.shots.map(({ id }) => id)
  return (
    <Menu
      defaultOpen
      trigger={trigger}
      items={[
        {
          label: t('preproduction.schedule.earlier', 'Earlier'),
          icon: ArrowUp,
          edits: true,
          disabled: place === 0,
          // One place up. The first strip of the day has nothing before it, so the entry is
          // disabled there.
          onSelect: () => actions.step(current, day, -1),
        },
        {
          label: t('preproduction.schedule.later', 'Later'),
          icon: ArrowDown,
          edits: true,
          disabled: place === day.strips.length - 1,
          onSelect: () => actions.step(current, day, 1),
        },
        {
          label: t('preproduction.schedule.toOther', 'To another day'),
          icon: CalendarArrowDown,
          edits: true,
          items: days.map((other) => ({
            label: t('preproduction.shot.dayName', 'Day {number}', { number: other.number }),
            detail: formatDate(other.date),
            disabled: other === day,
            // Moves the whole strip; the day it already stands on is listed too but disabled.
            onSelect: () => actions.toDay(current, other),
          })),
        },
        {
          label: t('preproduction.schedule.off', 'Take off the schedule'),
          icon: Inbox,
          edits: true,
          // A day of null takes the shots off their day. They are handed over by id, all shots of
          // the strip together, so that the scene isn't split.
          onSelect: () => actions.move(ids, { day: null, before: null }),
        },
        !!(openScript ?? openShots) && {
          label: openScript
            ? t('preproduction.schedule.openScript', 'Open in script')
            : t('preproduction.schedule.openShots', 'Open in shot list'),
          icon: BookOpen,
          // The script goes first, the shot list steps in where the script can't be opened, and
          // with neither the entry is left out. A strip without a scene opens the view without a
          // target.
          onSelect: () => (openScript ?? openShots)?.(strip.scene?.id),
        },
      ]}
    />
  )
}

/** How long a scene takes, and its shots. */
function OpenScene({ strip }: { strip: Strip }) {
  const { t } = useTranslation()
  const { canEdit } = useShotList()
  const { day, actions } = useSchedule()
  // An estimate stands in the field as its placeholder, so the value is empty until somebody sets
  // one. Set minutes show one decimal: 12.34 becomes 12.3. Emptying the field or entering 0 hands
  // on undefined, which clears the set length, and anything above 1440 is cut to a day.
  return (
    <>
      {canEdit && (
        <div className="length">
          <NumberValue
            label={t('preproduction.shot.duration', 'Duration')}
            unit={t('preproduction.minutes', 'min')}
            value={strip.isEstimated ? undefined : Math.round(strip.shootingMins * 10) / 10}
            placeholder={String(Math.round(strip.shootingMins))}
            onChange={(minutes = 0) =>
              actions.setMinutes(strip, minutes > 0 ? Math.min(minutes, 1440) : undefined)
            }
          />
          {strip.isEstimated && (
            <small>{t('preproduction.schedule.estimated', 'Estimated from the length of its text')}</small>
          )}
        </div>
      )}
      <ol>
        {strip.shots.map((shot) => (
          <ShotTime key={shot.id} shot={shot} day={day} />
        ))}
      </ol>
    </>
  )
}

/**
 * A shot with its time, its camera and the state of shooting. Shots that follow it are listed
 * under its text and have no time of their own here.
 */
function ShotTime({ shot, day }: { shot: Shot; day: ScheduleDay }) {
  const { cameras } = useShotList()
  // A shot without a camera looks up the empty id; when nothing is found an empty element takes
  // the place of the tape, which keeps the columns in line.
  const camera = cameras.get(shot.camera_gear_id ?? '')
  // Undefined for a shot that the plan gives no time; its time then stays blank.
  const entry = day.plan.timelineMap.get(shot.id)
  // Shows who else is at this shot right now, by the id it has in shared editing.
  const lock = useFieldLock(entityIds.shot(shot.id))
  return (
    <li className="shot-time">
      <time>{entry && clockOn(day, beginOf(entry))}</time>
      <b>{shot.shot_number}</b>
      <span className="text">
        {shot.action_description}
        <WhoIsAt {...lock} />
        {day.followers.get(shot.id)?.map((follower) => (
          <small key={follower.id}>
            {follower.shot_number} {follower.action_description}
          </small>
        ))}
        <GearBadge shot={shot} isShort />
        <ShotOptionalToggle shot={shot} updateShot={updateShot} size="xs" />
      </span>
      {camera ? <Tape camera={camera.index} letter={camera.letter} /> : <span />}
      <ShotStatusButton shot={shot} updateShot={updateShot} size="xs" />
    </li>
  )
}
