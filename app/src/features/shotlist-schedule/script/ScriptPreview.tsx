/*
 * Sorts the scenes of a revision into changed, new, returning, removed and unchanged, and lists
 * them before anything is imported. The counts also feed two warnings, for a script of another
 * episode and for one that holds only some pages, of which at most one appears. Long lists start
 * short and grow after the first frame. Scenes that go or come back are shown with their shooting
 * days, changed ones with both versions to unfold. It only reads from the project; applying is up
 * to the dialog around it.
 */
import { useMemo, useState } from 'react'
import { getShots, isWorkedOn } from '@/core/preproduction'
import {
  type ParsedScript,
  plainScriptLines,
  type RevisedScene,
  type ScriptRevision,
} from '@/data/preproduction/script'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { Badge, Notice } from '@/shared/components'
import { useAfterFrame } from '@/shared/hooks/ui/useAfterFrame'
import { SceneTag } from '../shell/SceneTag'
import { pagesOf } from './pagesOf'

/**
 * The script supplies what it says of itself, such as omitted and doubled numbers; the revision
 * supplies how its scenes relate to those in the project.
 */
interface ScriptPreviewProps {
  script: ParsedScript
  revision: ScriptRevision
  /** The project has no script yet. */
  isFirst: boolean
}

/** Fewer scenes than this say nothing about whether it is the right script. */
const telling = 5

/** More than a dialog shows. The rest of a long script follows once these are on the screen. */
const firstRows = 30

/** What was found in a script, and what it changes in the project. */
export function ScriptPreview({ script, revision, isFirst }: ScriptPreviewProps) {
  const { t, tPlural } = useTranslation()
  // The groups may overlap: a scene that was omitted and returns with new text is both updated and
  // back. It is never among the same, so a return alone keeps “All scenes are as they were” away.
  // For those that are back, the old record is taken, since its id is the one that shots refer to.
  const counts = {
    new: revision.scenes.filter(({ before }) => !before),
    updated: revision.scenes.filter(({ scene }) => scene._mergedStatus === 'updated'),
    back: revision.scenes.flatMap(({ before }) => (before?.is_omitted ? [before] : [])),
    same: revision.scenes.filter(
      ({ scene, before }) => scene._mergedStatus === 'unmodified' && !before?.is_omitted,
    ).length,
  }
  // What an earlier version has omitted already stays as it is.
  const removed = revision.removed.filter((scene) => !scene.is_omitted || !isWorkedOn(scene))
  // Holds for an empty script too, if nothing is removed: 0 the same out of 0. A first import is
  // left out, as there is nothing to compare with.
  const isUnchanged = !isFirst && counts.same === revision.scenes.length && !removed.length
  // The filter lets a number through from its second occurrence on: the first time, add returns
  // the set, which is truthy, so the negation drops it. The outer set then names each number once.
  // From 1, 2, 2, 2 comes just 2; scenes without a number are passed over.
  const doubled = useMemo(() => {
    const seen = new Set<string>()
    return [
      ...new Set(
        script.scenes
          .map(({ scene_number }) => scene_number)
          .filter((number) => number && (seen.has(number) || !seen.add(number))),
      ),
    ]
  }, [script])
  // One limit cuts each list on its own. The headings count the full lists, so their numbers are
  // right from the start and do not climb as rows follow.
  const rows = useAfterFrame(script.scenes.length + removed.length, firstRows)
  // Episodes share their rooms, and some of them their numbers: a few scenes seem to come back.
  const isOther = counts.new.length > revision.scenes.length * 0.66 && removed.length >= telling
  // Productions hand out changes as colored pages alone.
  const isPart = !isOther && removed.length >= telling && removed.length > revision.scenes.length
  return (
    <div className="script-preview">
      {isOther && (
        <Notice tone="warning">
          {t(
            'script.revision.other',
            'Hardly any of these scenes is in the project. Is this the script of another episode? Then it needs an episode of its own, under “Episodes…”.',
          )}
        </Notice>
      )}
      {isPart && (
        <Notice tone="warning">
          {t(
            'script.revision.part',
            'Most scenes are missing here. Are these only the changed pages? Import the whole script: whatever it lacks counts as dropped.',
          )}
        </Notice>
      )}
      {doubled.length > 0 && (
        <Notice tone="info">
          {t('script.preview.doubled', 'These numbers stand there twice: {numbers}', {
            numbers: doubled.join(', '),
          })}
        </Notice>
      )}
      {script.omitted.length > 0 && (
        <p className="muted">
          {t('script.preview.omitted', 'Omitted in the script: {numbers}', {
            numbers: script.omitted.join(', '),
          })}
        </p>
      )}
      {isUnchanged && <p>{t('script.revision.none', 'All scenes are as they were.')}</p>}
      {counts.updated.length > 0 && (
        <section>
          <h3>{t('script.revision.changed', 'Changed ({count})', { count: counts.updated.length })}</h3>
          {counts.updated.slice(0, rows).map((entry) => (
            <ChangedScene key={entry.scene.id} entry={entry} />
          ))}
        </section>
      )}
      {counts.new.length > 0 && (
        <section>
          {!isFirst && <h3>{t('script.revision.new', 'New ({count})', { count: counts.new.length })}</h3>}
          <ol>
            {counts.new.slice(0, rows).map(({ scene }) => (
              <li key={scene.id}>
                <SceneTag scene={scene} />
                <span className="grow">
                  <b className="clip">{scene.heading}</b>
                  <small className="clip">{scene.characters.join(', ')}</small>
                </span>
                <span className="muted">{pagesOf(scene.page_eighths, t)}</span>
              </li>
            ))}
          </ol>
        </section>
      )}
      {counts.back.length > 0 && (
        <section>
          <h3>{t('script.revision.back', 'Back in the script ({count})', { count: counts.back.length })}</h3>
          <ol>
            {counts.back.slice(0, rows).map((scene) => (
              <PlannedScene key={scene.id} scene={scene} />
            ))}
          </ol>
        </section>
      )}
      {removed.length > 0 && (
        <section>
          <h3>
            {t('script.revision.removed', 'No longer in the script ({count})', {
              count: removed.length,
            })}
          </h3>
          <ol>
            {removed.slice(0, rows).map((scene) => (
              <PlannedScene
                key={scene.id}
                scene={scene}
                fate={
                  isWorkedOn(scene)
                    ? t('script.revision.kept', 'Stays, marked as omitted')
                    : t('script.revision.deleted', 'Is deleted')
                }
              />
            ))}
          </ol>
        </section>
      )}
      {counts.same > 0 && (
        <p className="muted">
          {tPlural('script.revision.same', counts.same, {
            one: '{count} scene stays as it is.',
            other: '{count} scenes stay as they are.',
          })}
        </p>
      )}
    </div>
  )
}

/** A scene that goes or comes back: whoever plans the shoot has to know which day gets shorter or longer. */
function PlannedScene({ scene, fate }: { scene: Scene; fate?: string }) {
  // Serves both directions: a returning scene comes without a fate and shows only its days, a
  // removed one also says whether it stays as omitted or is deleted.
  const { t } = useTranslation()
  const shots = getShots(scene.project_id).filter(({ scene_id }) => scene_id === scene.id)
  // Shots without a day drop out through the empty array, and days shared by several shots appear
  // once. The comparison is needed because sort goes by text otherwise and would put 10 before 2:
  // shots on days 10, 2, 2 and none give “2, 10”.
  const days = [...new Set(shots.flatMap(({ shoot_day }) => shoot_day || []))].sort((a, b) => a - b)
  // False without any day; the filter below then drops it, so no lone separator is left.
  const planned =
    days.length > 0 && t('script.revision.planned', 'Was planned for day {days}', { days: days.join(', ') })
  return (
    <li className="planned">
      <SceneTag scene={scene} />
      <b className="grow clip">{scene.heading}</b>
      <span className="muted">{[planned, fate].filter(Boolean).join(' · ')}</span>
    </li>
  )
}

/** Shows both versions side by side once somebody asks: all of a long script would hold up the page. */
function ChangedScene({ entry: { scene, before } }: { entry: RevisedScene }) {
  const { t } = useTranslation()
  // Follows the details element, which opens and closes by itself. The state only decides whether
  // the two versions are rendered, and they are taken out again on closing.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <details onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}>
      <summary>
        <SceneTag scene={scene} />
        <span className="grow clip">{scene.heading}</span>
        <Badge tone="info">{t('script.revision.badge', 'Changed')}</Badge>
      </summary>
      {isOpen && (
        <div className="versions">
          <Version
            title={t('script.revision.before', 'Until now')}
            heading={before?.heading}
            text={before?.body_text}
          />
          <Version
            title={t('script.revision.after', 'New')}
            heading={scene.heading}
            text={scene.body_text}
            other={before?.body_text}
          />
        </div>
      )}
    </details>
  )
}

/**
 * Heading and text may be undefined because the older version is read from a predecessor that the
 * types allow to be missing.
 */
interface VersionProps {
  title: string
  heading: string | undefined
  text: string | undefined
  /** The other version: lines that it lacks are marked. */
  other?: string
}

/**
 * One column of the comparison. Only the new version is given the other text, so marks stand on
 * that side alone; lines that were dropped are not marked in the old one.
 */
function Version({ title, heading, text, other }: VersionProps) {
  const lines = plainScriptLines(text)
  // Null means that nothing is marked, which differs from an empty set, where each line with text
  // would be. A set knows neither order nor number: if “Rain.” and “Wind.” become “Wind.”,
  // “Rain.”, “Hail.”, only “Hail.” is marked, not the lines that moved.
  const known = other === undefined ? null : new Set(plainScriptLines(other))
  return (
    <div>
      <small className="muted">{title}</small>
      <b>{heading}</b>
      {lines.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: lines have no name but their place.
        <p key={index}>{known && line && !known.has(line) ? <ins>{line}</ins> : line}</p>
      ))}
    </div>
  )
}
