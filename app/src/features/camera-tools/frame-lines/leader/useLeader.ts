/*
 * Derives the complete description of the leader from a setup and a sensor mode. Names and words
 * come from two smaller hooks that the form uses as well, so form and drawing agree on what a
 * field says. `useLeader` then drops what is switched off or blank, adds sizes and marks, and
 * measures the first enabled line for the arrows. Preview and export both go through it and
 * therefore draw the same content.
 */
import { useMemo } from 'react'
import type { SensorMode } from '@/data/devices'
import {
  computeFrameLineMetrics,
  type Leader,
  type LeaderText,
  outlinesOf,
  pictureSizeOf,
} from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDate } from '@/shared/utils/dates'
import { numberFormat } from '@/shared/utils/numberFormat'
import { type FrameLineSetup, type LeaderTextName, leaderTexts, usualSize } from '../frameLineSetup'

/**
 * Typed over all text names, so a text added to `leaderTexts` needs a label here before the code
 * compiles.
 */
export function useLeaderNames(): Readonly<Record<LeaderTextName, string>> {
  const { t } = useTranslation()
  return useMemo(
    () => ({
      title: t('frameLineComposer.leaderTitle', 'Title'),
      company: t('frameLineComposer.company', 'Company'),
      director: t('frameLineComposer.director', 'Director'),
      dop: t('frameLineComposer.dop', 'DoP'),
      camera: t('frameLineComposer.camera', 'Camera'),
      lenses: t('frameLineComposer.lenses', 'Lenses'),
      recording: t('frameLineComposer.recording', 'Recording'),
      lut: t('frameLineComposer.lut', 'LUT'),
      date: t('frameLineComposer.date', 'Date'),
    }),
    [t],
  )
}

/** What each field says: what was typed, else what the setup knows already. */
export function useLeaderWords({ meta, codec, cam, lens }: FrameLineSetup): Record<LeaderTextName, string> {
  // The date is not stored unless typed, so an untouched leader shows the current day.
  const today = useToday()
  const known: Partial<Record<LeaderTextName, string>> = {
    camera: cam,
    lenses: lens,
    recording: codec,
    date: formatDate(today),
  }
  // `??` falls back on absent texts only. A text that was emptied is '' and stays so: clearing the
  // camera doesn't bring `cam` back.
  return Object.fromEntries(leaderTexts.map((name) => [name, meta[name] ?? known[name] ?? ''])) as Record<
    LeaderTextName,
    string
  >
}

/** Everything that is drawn on the leader. */
export function useLeader(setup: FrameLineSetup, mode: SensorMode): Leader {
  const { locale } = useTranslation()
  const names = useLeaderNames()
  const words = useLeaderWords(setup)
  const { lo, lines, sq, cm } = setup
  // Parts are shown unless they are listed, so an empty `off` means a full leader.
  const isOn = (name: LeaderOptionsName) => !lo.off.includes(name)
  // Gives a list of one text or none, so callers can spread it or use `flatMap` and a missing text
  // leaves no gap. For 'title' the first entry is taken, which is undefined when the list is
  // empty.
  const textOf = (name: LeaderTextName): LeaderText[] =>
    isOn(name) && words[name].trim()
      ? [{ text: words[name].trim(), size: lo.sizes[name] ?? usualSize(name) }]
      : []
  const size = pictureSizeOf(mode)
  const first = lines.find(({ enabled }) => enabled)
  // Stands in when no line is enabled: a line with a typed size, equal to that of the picture. On
  // a picture of 4000 by 3000 it is 4000 wide and 3000 high.
  const whole = { id: '', enabled: true, aspectLock: false, frameLineW: size.width, frameLineH: size.height }
  // Only the first enabled line is measured, though all lines go into `outlines`.
  const { widthPx, heightPx, widthMm, heightMm } = computeFrameLineMetrics(mode, first ?? whole, sq)
  // For the arrows of a picture whose size isn't measured: they give millimetres with at most two
  // decimals, while a measured one gets plain pixel counts.
  const millimetres = numberFormat(locale, { maximumFractionDigits: 2 })
  return {
    size,
    // The leader has its own ground; darkening it would take away what the frame stands out from.
    outlines: outlinesOf(mode, lines, sq).map((line) => ({ ...line, isShaded: false })),
    title: textOf('title')[0],
    subtitle: [...textOf('company'), ...textOf('date')],
    facts: (['director', 'dop', 'camera', 'lenses', 'recording', 'lut'] as const).flatMap((name) =>
      textOf(name).map((text) => ({ ...text, label: names[name] })),
    ),
    stars: isOn('stars') ? (lo.onlyOneStar ? 1 : 5) : 0,
    hasScales: isOn('scales'),
    arrows: !isOn('arrows')
      ? undefined
      : size.isMeasured
        ? [String(widthPx), String(heightPx)]
        : [`${millimetres.format(widthMm)} mm`, `${millimetres.format(heightMm)} mm`],
    isGrey: isOn('background'),
    centerMarker: cm,
  }
}
type LeaderOptionsName = FrameLineSetup['lo']['off'][number]
