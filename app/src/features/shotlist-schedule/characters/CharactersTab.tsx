/*
 * Shows the cast of a project as a sortable list that can be searched and filtered by
 * availability. Characters, scenes and shots come from the records; availability and the counts on
 * the cards are derived from them. The filter is applied first, the search ranks what remains, and
 * that list feeds both the cards and the email dialog. Opening a card or adding a character sets
 * one state, which decides whether CharacterDialog is shown.
 */
import { Mail, Plus } from 'lucide-react'
import { useMemo, useState } from 'react'
import { updateCharacter, useCharacters, useScenes, useShots } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import { inOneStep } from '@/core/records'
import { keysInOrder } from '@/data/preproduction'
import type { CastStatus } from '@/data/preproduction/cast'
import { castOfShots, heedOmittedScenes, isShot, sceneLookupOf } from '@/data/preproduction/schedule'
import type { Character } from '@/data/records/characters'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, SearchField, Segmented } from '@/shared/components'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import { useOpenRecord } from '@/shared/hooks/forms/useOpenRecord'
import { rankMatches } from '@/shared/utils/searchUtils'
import { ViewTools } from '../shell/ViewTools'
import type { SubTabProps } from '../subTabs'
import { CastEmailDialog } from './CastEmailDialog'
import { CastFromScriptNotice } from './CastFromScriptNotice'
import { CharacterCard } from './CharacterCard'
import { CharacterDialog } from './CharacterDialog'
import { useCastAvailability } from './useCastAvailability'
import './CharactersTab.css'

/**
 * Unknown is no choice, because that status stands for a project without shoot dates, where the
 * filter is not offered at all.
 */
type Filter = 'all' | Exclude<CastStatus, 'UNKNOWN'>

/** The cast: who plays whom, and who can work on which days. */
export default function CharactersTab({ projectId }: SubTabProps) {
  const { t } = useTranslation()
  const characters = useCharacters(projectId)
  const scenes = useScenes(projectId)
  const shots = useShots(projectId)
  // Worked out over the whole cast, before filter and search, so the email dialog and the cards
  // read the same roster.
  const roster = useCastAvailability(characters, useProject(projectId))
  // What was picked last, which is not necessarily what applies; see filter below.
  const [chosen, setFilter] = useState<Filter>('all')
  const [query, setQuery] = useState('')
  // Null keeps the dialog closed, 'new' opens it empty, and a character opens it for editing.
  const [edited, setEdited] = useState<Character | 'new' | null>(null)
  // A new character has no record to follow, so the hook gets null for it. The dialog is therefore
  // shown by the edited state and not by this record, which is null while adding.
  const { record: character, isGone } = useOpenRecord(characters, edited === 'new' ? null : edited)
  // The email dialog is handed the shown characters, so the current filter and search narrow down
  // whom it lists.
  const [isWriting, setIsWriting] = useState(false)
  // Counting walks through all scenes and shots, so it is not repeated on each letter typed into
  // the search.
  const counts = useMemo(() => countParts(scenes, shots), [scenes, shots])

  // Without shoot dates the filter buttons are hidden, and an earlier choice could not be undone
  // by hand. It is ignored then, but kept, and applies again once there are dates.
  const filter = roster.hasShootDates ? chosen : 'all'
  // Somebody missing from the roster has no status and drops out of each filter but 'all'.
  const inFilter = characters.filter(({ id }) => filter === 'all' || roster.byId.get(id)?.status === filter)
  // A query of spaces counts as none and keeps the cast's own order. Otherwise a character is
  // matched by name, actor and skills, and the order is that of the ranking.
  const shown = query.trim()
    ? rankMatches(inFilter, query, ({ name, actor = '', skills = [] }) => [name, actor, ...skills])
    : inFilter
  // Turns off dragging. The shown list may then lack characters or stand in ranked order, and
  // saving that order would misplace the ones out of sight.
  const isFiltered = filter !== 'all' || Boolean(query.trim())
  // Gets the complete list, since dragging is off while anything is filtered. The updates form one
  // step, so one undo takes back the whole move.
  const reorder = (list: Character[]) =>
    inOneStep(
      () => {
        // The order is stored as a key on the characters, not as a list of its own.
        for (const { id, sort_index } of keysInOrder(list)) updateCharacter(id, { sort_index })
      },
      { description: t('cast.reorder', 'Reorder characters') },
    )
  const add = () => setEdited('new')
  const addLabel = t('cast.add', 'Add character')
  // The counts cover the whole cast and ignore the search, so a segment may say 4 while fewer
  // cards are shown.
  const segments = [
    { value: 'all' as const, label: t('cast.all', 'All'), count: characters.length },
    { value: 'AVAILABLE' as const, label: t('cast.available', 'Available'), count: roster.counts.AVAILABLE },
    { value: 'PARTIAL' as const, label: t('cast.partly', 'Partly free'), count: roster.counts.PARTIAL },
    {
      value: 'UNAVAILABLE' as const,
      label: t('cast.unavailable', 'Unavailable'),
      count: roster.counts.UNAVAILABLE,
    },
  ]
  return (
    <>
      {characters.length > 0 && (
        <ViewTools>
          <Button icon={Mail} onClick={() => setIsWriting(true)}>
            {t('cast.email.action', 'Email cast')}
          </Button>
          <Button data-edits icon={Plus} onClick={add}>
            {addLabel}
          </Button>
        </ViewTools>
      )}
      <CastFromScriptNotice projectId={projectId} scenes={scenes} characters={characters} />
      {characters.length ? (
        <div className="roster">
          <div className="filters">
            <SearchField label={t('cast.search', 'Search the cast')} value={query} onChange={setQuery} />
            {roster.hasShootDates ? (
              <Segmented
                pills
                label={t('cast.filter', 'Availability')}
                value={filter}
                onChange={setFilter}
                segments={segments}
              />
            ) : (
              <p className="muted">
                {t('cast.addPeriods', 'Add shooting periods in the Calendar tab to check cast availability.')}
              </p>
            )}
          </div>
          {shown.length ? (
            <SortableList items={shown} onReorder={reorder}>
              <ul>
                {shown.map((character) => (
                  <SortableItem key={character.id} as="li" id={character.id} disabled={isFiltered}>
                    {({ listeners }) => (
                      <CharacterCard
                        character={character}
                        availability={roster.hasShootDates ? roster.byId.get(character.id) : undefined}
                        scenes={counts.get(character.id)?.scenes ?? 0}
                        shots={counts.get(character.id)?.shots ?? 0}
                        grip={isFiltered ? undefined : listeners}
                        onOpen={setEdited}
                      />
                    )}
                  </SortableItem>
                ))}
              </ul>
            </SortableList>
          ) : (
            <p className="muted none">{t('cast.none', 'Nobody fits.')}</p>
          )}
        </div>
      ) : (
        <EmptyState
          illustration="generic"
          title={t('cast.empty.title', 'No characters yet')}
          description={t(
            'cast.empty.text',
            'Each role with its actor, so that schedule and call sheets know who is needed.',
          )}
          action={{ label: addLabel, icon: Plus, edits: true, onClick: add }}
        />
      )}
      {edited && (
        <CharacterDialog
          projectId={projectId}
          character={character}
          isGone={isGone}
          onClose={() => setEdited(null)}
        />
      )}
      {isWriting && (
        <CastEmailDialog
          projectId={projectId}
          characters={shown}
          roster={roster}
          onClose={() => setIsWriting(false)}
        />
      )}
    </>
  )
}

/** Counts the scenes and shots of each character. Shots without a cast of their own have that of their scene. */
function countParts(scenes: readonly Scene[], shots: readonly Shot[]) {
  // Characters that appear nowhere get no entry; the cards show 0 for them. Example: a scene has
  // Mara in its cast and three shots, one of which names only Tom. Mara ends with 1 scene and 2
  // shots, Tom with 0 scenes and 1 shot.
  const counts = new Map<string, { scenes: number; shots: number }>()
  // The set makes an id that is listed twice within one scene or shot count once.
  const count = (ids: Iterable<string>, part: 'scenes' | 'shots') => {
    for (const id of new Set(ids)) {
      const known = counts.get(id) ?? { scenes: 0, shots: 0 }
      counts.set(id, { ...known, [part]: known[part] + 1 })
    }
  }
  const sceneOf = sceneLookupOf(scenes)
  for (const { is_omitted, cast_ids = [] } of scenes) {
    // An omitted scene adds nothing for its cast, even though it still has cast ids.
    if (!is_omitted) count(cast_ids, 'scenes')
  }
  // The shots are passed one by one, so a character gains one for each shot; passed together, they
  // would yield one cast for the lot.
  for (const shot of heedOmittedScenes(shots, sceneOf).filter(isShot))
    count(castOfShots([shot], sceneOf), 'shots')
  return counts
}
