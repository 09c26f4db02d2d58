/*
 * Plans the shooting days from the project's scenes, shots and characters and shows them, as a
 * board beside the panel of the open day or, on a narrow screen, as that panel alone. Planned days
 * and waiting strips are derived anew when the records change; only the choice of day, the open
 * strip and the open dialogs are state here. Edits go through the strip actions to the records and
 * come back as new days. That is why days and strips are remembered by number and id where they
 * have to outlast a change.
 */
import { dayNumber } from '@common/wallTime'
import { CalendarDays, CalendarPlus, Clapperboard, Ellipsis, Inbox, Settings2 } from 'lucide-react'
import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { useCharacters, useScenes, useShots } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import { type Translate, useTranslation } from '@/i18n'
import { AnchoredMenu, Button, EmptyState, IconButton, Menu } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDate } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { pagesOf } from '../script/pagesOf'
import { Legend } from '../shell/Legend'
import { SceneTag } from '../shell/SceneTag'
import { ViewTools } from '../shell/ViewTools'
import { ShotListContext, useShotList, useShotListValue } from '../shots/shotList'
import { useEmptyScenes } from '../shots/useEmptyScenes'
import type { SubTabProps } from '../subTabs'
import './ShotScheduleView.css'
import { BlockDialog } from './BlockDialog'
import { DayPanel } from './DayPanel'
import { DaySwitch } from './DaySwitch'
import { EmptyScenes } from './EmptyScenes'
import { ScheduleDialog } from './ScheduleDialog'
import { StripBoard } from './StripBoard'
import {
  createSchedulePlanner,
  minutesInto,
  type ScheduleDay,
  type Strip,
  unscheduledStrips,
} from './scheduleDays'
import { aboutText } from './scheduleWords'
import { useScheduleDayNavigation } from './useScheduleDayNavigation'
import { type StripActions, useStripActions } from './useStripActions'

/**
 * Draws nothing until the project is found. The context has to be set up out here, since the
 * schedule inside and the rows of its panel read from it.
 */
export default function ShotScheduleView({ projectId }: SubTabProps) {
  const project = useProject(projectId)
  const value = useShotListValue(projectId)
  return (
    project && (
      <ShotListContext value={value}>
        <Schedule project={project} />
      </ShotListContext>
    )
  )
}

/** The width of the hours at the left edge of the board, which stay in sight. */
const axisWidth = 92

/** A block that is about to be made or changed. */
type EditedBlock = { day: ScheduleDay; after?: Strip; block?: Strip }

/** The shooting days as a stripboard: length is time. On phones one day after the other. */
function Schedule({ project }: { project: Project }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const today = useToday()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const scenes = useScenes(project.id)
  const shots = useShots(project.id)
  const characters = useCharacters(project.id)
  // One planner for the life of this view, made on the first draw and kept in a ref. As the memo
  // below depends on it, a new one with each draw would plan all days again each time.
  const planner = useRef<ReturnType<typeof createSchedulePlanner>>(null)
  planner.current ??= createSchedulePlanner()
  const plan = planner.current
  // Bundled so that planned days and waiting strips come from the same records and keep their
  // identity as long as none of the four changes.
  const source = useMemo(() => ({ project, scenes, shots, characters }), [project, scenes, shots, characters])
  const days = useMemo(() => plan(source), [plan, source])
  const waiting = useMemo(() => unscheduledStrips(source), [source])
  const actions = useStripActions(project.id, days)
  const { empty, fill } = useEmptyScenes(scenes, shots)
  const { canEdit } = useShotList()

  // Null until somebody picks a day; the view then follows the usual day worked out below.
  const [chosenDay, setChosenDay] = useState<number | null>(null)
  // Shared by the board and the panel, so a strip opened in one is open in the other.
  const [stripId, setStripId] = useState<string | null>(null)
  // Null as long as nobody has pressed the button, which leaves the choice to whether something is
  // waiting.
  const [isWaitingShown, setIsWaitingShown] = useState<boolean | null>(null)
  // A day alone means a new block without a given place, with "after" a new one behind that strip,
  // and with "block" a change to an existing one.
  const [edited, setEdited] = useState<EditedBlock | null>(null)
  const [isSettingUp, setIsSettingUp] = useState(false)
  // The strip that was pressed and the element its menu hangs on; null closes the menu.
  const [waitingMenu, setWaitingMenu] = useState<{ strip: Strip; anchor: Element } | null>(null)
  const board = useRef<HTMLDivElement>(null)
  // Keeps its identity between draws and sets the day along with the strip, because the strip may
  // stand on another day than the one the panel shows.
  const openStrip = useCallback((strip: Strip, number: number) => {
    setStripId(strip.id)
    setChosenDay(number)
  }, [])
  const openWaiting = useCallback((strip: Strip, anchor: Element) => setWaitingMenu({ strip, anchor }), [])

  // A night shoot goes on after midnight.
  const isComing = (day: ScheduleDay) =>
    day.date >= today ||
    (dayNumber(day.date) === dayNumber(today) - 1 && minutesInto(day, Date.now()) !== null)
  // The first day that is still to come or still running, else the first with anything planned,
  // else the first at all. With days on the 10th, 11th and 14th and today the 12th, the 11th is
  // taken as long as its night shoot goes on, afterwards the 14th.
  const usual = days.find(isComing) ?? days.find(({ strips }) => strips.length) ?? days[0]
  // A picked day can vanish when shooting periods change; the usual one takes over then. Without
  // any days this is undefined, and the empty state below is shown.
  const day = days.find(({ number }) => number === chosenDay) ?? usual
  const first = day?.number
  // The board opens where the shoot is.
  // biome-ignore lint/correctness/useExhaustiveDependencies: later days are opened by hand
  useLayoutEffect(() => {
    // On phones there is no board, so the lookup finds nothing and the effect does nothing.
    const column = board.current?.querySelector<HTMLElement>(`[data-day="${first}"]`)
    const waiting = board.current?.querySelector<HTMLElement>('.waiting')?.offsetWidth ?? 0
    // The hours and the waiting column cover the left edge, so their widths are taken off. A day
    // at 1000 with a waiting column of 240 scrolls to 1000 - 92 - 240 = 668 and stands right
    // beside them.
    if (column && board.current) board.current.scrollLeft = column.offsetLeft - axisWidth - waiting
  }, [])
  // Chooses the day and brings its column into view; on phones just the choice is left.
  const goTo = (next: ScheduleDay) => {
    setChosenDay(next.number)
    board.current?.querySelector(`[data-day="${next.number}"]`)?.scrollIntoView({
      inline: 'nearest',
      block: 'nearest',
    })
  }
  // Has to stand above the return for an empty schedule, as hooks must run in the same order with
  // each draw.
  useScheduleDayNavigation(days, goTo, day)

  if (!day) {
    return (
      <EmptyState
        illustration="calendar"
        title={t('preproduction.schedule.empty', 'No shooting days yet')}
        description={t(
          'preproduction.schedule.emptyText',
          'Add shooting periods in the Calendar tab. Then scenes are dragged onto their days here.',
        )}
        action={{
          label: t('preproduction.schedule.openCalendar', 'Open calendar'),
          icon: CalendarDays,
          onClick: () => navigate({ search: '?tab=calendar' }),
        }}
      />
    )
  }
  // An entry of the menu on a waiting strip. The menu lists the open day first, then the other
  // days from today on.
  const toDay = (target: ScheduleDay) => ({
    label: t('preproduction.schedule.toDay', 'To day {day}', { day: target.number }),
    detail: formatDate(target.date),
    edits: true,
    // Reads the strip when pressed; without an open menu there is none to move.
    onSelect: () => waitingMenu && actions.toDay(waitingMenu.strip, target),
  })
  const emptyScenes = empty.length > 0 && canEdit && <EmptyScenes count={empty.length} onFill={fill} />
  // A choice made by hand wins, even when it is to hide: false isn't null. Otherwise the column
  // shows if there is a strip without a day, or a scene without a shot that this user may fill.
  const showsWaiting = isWaitingShown ?? (waiting.length > 0 || !!emptyScenes)
  // Made once here for both layouts, which place the same panel differently.
  const panel = (
    <DayPanel
      project={project}
      day={day}
      days={days}
      actions={actions}
      stripId={stripId}
      onStrip={setStripId}
      onBlock={(block) => setEdited({ day, block })}
      onAddBlock={(after) => setEdited({ day, after })}
    />
  )
  const more = (
    <Menu
      trigger={<IconButton icon={Ellipsis} label={t('ui.more', 'More')} />}
      items={[
        {
          label: t('preproduction.block.add', 'Add block'),
          icon: CalendarPlus,
          edits: true,
          // Names no strip to follow, unlike the button in the panel, which hands on the open one.
          onSelect: () => setEdited({ day }),
        },
        {
          label: t('preproduction.block.addChanges', 'Add missing scene changes'),
          icon: Clapperboard,
          edits: true,
          // Works on the open day only.
          onSelect: () => actions.addSceneChanges(day),
        },
        {
          label: t('preproduction.schedule.setUp', 'Call times and target'),
          icon: Settings2,
          edits: true,
          onSelect: () => setIsSettingUp(true),
        },
      ]}
    />
  )
  return (
    <>
      <ViewTools>
        {!isPhone && (
          <>
            <Button icon={Inbox} aria-pressed={showsWaiting} onClick={() => setIsWaitingShown(!showsWaiting)}>
              {t('preproduction.schedule.waiting', 'Without a day')} <small>{waiting.length}</small>
            </Button>
            <DaySwitch days={days} day={day} today={today} onDay={goTo} isShort />
          </>
        )}
        {more}
      </ViewTools>
      {isPhone ? (
        <div className="day-on-phone">
          <DaySwitch days={days} day={day} today={today} onDay={goTo} />
          {panel}
          {emptyScenes}
          {waiting.length > 0 && <WaitingList waiting={waiting} day={day} toDay={actions.toDay} />}
        </div>
      ) : (
        <div className="schedule">
          <StripBoard
            ref={board}
            days={days}
            waiting={showsWaiting ? waiting : null}
            emptyScenes={emptyScenes}
            characters={characters}
            today={today}
            dayNumber={day.number}
            stripId={stripId}
            move={actions.move}
            onStrip={openStrip}
            onWaiting={openWaiting}
            onDay={setChosenDay}
          />
          {panel}
          <Legend categories={stripLegend(t)} />
          <AnchoredMenu
            anchor={waitingMenu?.anchor ?? null}
            onClose={() => setWaitingMenu(null)}
            items={[
              toDay(day),
              'line',
              ...days.filter((other) => other !== day && other.date >= today).map(toDay),
            ]}
          />
        </div>
      )}
      {edited && (
        <BlockDialog
          block={shots.find(({ id }) => id === edited.block?.shots[0]?.id)}
          onSave={(values) => {
            // The block's record is the first shot of its strip. If there is one it is changed,
            // otherwise a block is added to the day that was open when the dialog was.
            const [block] = edited.block?.shots ?? []
            if (block) actions.editBlock(block.id, values)
            else actions.addBlock(edited.day, values, edited.after)
          }}
          onDelete={(id) => actions.removeBlock(id)}
          onClose={() => setEdited(null)}
        />
      )}
      {isSettingUp && <ScheduleDialog project={project} onClose={() => setIsSettingUp(false)} />}
    </>
  )
}

/**
 * Built from the translation with each call, so that the names follow the language. The colours
 * are style variables, not fixed values.
 */
const stripLegend = (t: Translate) => [
  { id: 'int-day', name: t('preproduction.strip.intDay', 'Interior, day'), color: 'var(--v2-strip-int-day)' },
  { id: 'ext-day', name: t('preproduction.strip.extDay', 'Exterior, day'), color: 'var(--v2-strip-ext-day)' },
  {
    id: 'int-night',
    name: t('preproduction.strip.intNight', 'Interior, night'),
    color: 'var(--v2-strip-int-night)',
  },
  {
    id: 'ext-night',
    name: t('preproduction.strip.extNight', 'Exterior, night'),
    color: 'var(--v2-strip-ext-night)',
  },
]

/** What has no day yet, below the open one: a press puts it there. */
function WaitingList({
  waiting,
  day,
  toDay,
}: {
  /**
   * Strips and not shots: the button moves everything of a scene that is still waiting in it at
   * once.
   */
  waiting: readonly Strip[]
  day: ScheduleDay
  toDay: StripActions['toDay']
}) {
  const { t } = useTranslation()
  return (
    <section className="waiting-list">
      <h3>{t('preproduction.schedule.waiting', 'Without a day')}</h3>
      {waiting.map((strip) => (
        <div key={strip.id} className="entry">
          {strip.scene && <SceneTag scene={strip.scene} />}
          <span className="grow">
            <span className="clip">
              {strip.scene?.heading || t('preproduction.shots.noScene', 'Without a scene')}
            </span>
            <small className="muted">
              {[aboutText(t, strip.totalMins, strip.isEstimated)]
                .concat(strip.eighths > 0 ? pagesOf(strip.eighths, t) : [])
                .join(' · ')}
            </small>
          </span>
          <Button size="sm" data-edits onClick={() => toDay(strip, day)}>
            {t('preproduction.schedule.toDay', 'To day {day}', { day: day.number })}
          </Button>
        </div>
      ))}
    </section>
  )
}
