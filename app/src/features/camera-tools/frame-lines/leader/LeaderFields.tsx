/*
 * Lays out the form for everything on the leader: nine texts, two pictures and the marks. It holds
 * no state; each edit goes up through `onChange` as a partial setup, and the new values return as
 * props. The text of the recording is the exception among the texts, being stored as `codec` while
 * the others go into `meta`.
 */
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import { type FrameLineSetup, type LeaderOptions, leaderTexts, usualSize } from '../frameLineSetup'
import { LeaderPictureField } from './LeaderPictureField'
import { LeaderTextField } from './LeaderTextField'
import { useLeaderNames, useLeaderWords } from './useLeader'
import type { useLeaderPictures } from './useLeaderPictures'
import './LeaderFields.css'

interface LeaderFieldsProps {
  setup: FrameLineSetup
  onChange: (fields: Partial<FrameLineSetup>) => void
  pictures: ReturnType<typeof useLeaderPictures>
}

/** What stands on the leader; each part can be left out without losing what it says. */
export function LeaderFields({ setup, onChange, pictures }: LeaderFieldsProps) {
  const { t } = useTranslation()
  const names = useLeaderNames()
  // These are the words as shown, with what the setup already knows filled in. Only an edit writes
  // a text into the setup.
  const words = useLeaderWords(setup)
  const { lo, meta } = setup
  // `onChange` receives `lo` as a whole, so the other options must be copied along. Passing the
  // changed one alone would drop the rest.
  const setOptions = (options: Partial<LeaderOptions>) => onChange({ lo: { ...lo, ...options } })
  // Yields the two props that texts and pictures share, ready to be spread into either field.
  const part = (name: LeaderOptions['off'][number]) => ({
    isShown: !lo.off.includes(name),
    // `off` lists what is hidden. Hiding 'logo' turns ['date'] into ['date', 'logo'], and showing
    // it again filters it out; the text or picture itself isn't touched.
    onToggle: () =>
      setOptions({
        off: lo.off.includes(name) ? lo.off.filter((other) => other !== name) : [...lo.off, name],
      }),
  })
  // For marks that have nothing but a switch. The switch for the corner stars is separate, as it
  // is stored in `onlyOneStar` and reversed: checked means that the flag is false.
  const toggle = (name: LeaderOptions['off'][number], label: string) => {
    const { isShown, onToggle } = part(name)
    return <ToggleSwitch label={label} checked={isShown} onChange={onToggle} />
  }
  return (
    <section className="leader-fields" aria-label={t('frameLineComposer.onLeader', 'On the leader')}>
      {leaderTexts.map((name) => (
        <LeaderTextField
          key={name}
          label={names[name]}
          value={words[name]}
          onChange={(text) =>
            onChange(name === 'recording' ? { codec: text } : { meta: { ...meta, [name]: text } })
          }
          size={lo.sizes[name] ?? usualSize(name)}
          onSize={(size) => setOptions({ sizes: { ...lo.sizes, [name]: size } })}
          {...part(name)}
        />
      ))}
      <LeaderPictureField
        name="logo"
        label={t('frameLineComposer.logo', 'Logo')}
        {...part('logo')}
        {...pictures}
      />
      <LeaderPictureField
        name="background"
        label={t('frameLineComposer.background', 'Background')}
        {...part('background')}
        {...pictures}
      />
      <div className="marks">
        {toggle('stars', t('frameLineComposer.stars', 'Focus stars'))}
        {!lo.off.includes('stars') && (
          <ToggleSwitch
            label={t('frameLineComposer.cornerStars', 'In the corners too')}
            checked={!lo.onlyOneStar}
            onChange={() => setOptions({ onlyOneStar: !lo.onlyOneStar })}
          />
        )}
        {toggle('scales', t('frameLineComposer.scales', 'Resolution scales'))}
        {toggle('arrows', t('frameLineComposer.arrows', 'Size of the picture'))}
      </div>
    </section>
  )
}
