/*
 * Turns the message keys and values of the compatibility checks into sentences. A key goes to the
 * translator together with its English text as the fallback, and the values fill the placeholders.
 * For an issue, both values first pass through the size formatter, which changes only a plain
 * number followed by "mm" and leaves lists of mounts or ports as they are. A suggestion, where
 * there is one, follows as a second sentence.
 */
import type { Translate, Variables } from '@/i18n'
import { formatQuantity } from '@/shared/utils/quantity'
import type { CompatibilityIssue } from './compatibilityEngine'

/**
 * The keys must equal the ones that the checks put into `messageKey` and `suggestion`, and the
 * names in braces must equal the variables passed along; a key that is absent here gets an empty
 * fallback. For a PL lens on a camera with LPL and B4, the English result is "Needs an adapter
 * from PL to LPL, B4. Add the adapter to the list."
 */
const english: Readonly<Record<string, string>> = {
  'compatibility.lensMount.incompatible':
    'Fits no camera: the lens has {sourceValue}, the cameras take {targetValue}.',
  'compatibility.lensMount.adaptableWarning': 'Needs an adapter from {sourceValue} to {targetValue}.',
  'compatibility.lensMount.adapterSuggestion': 'Add the adapter to the list.',
  'compatibility.imageCircle.tooSmall':
    'May vignette: the lens covers {sourceValue}, the sensor needs {targetValue}.',
  'compatibility.batteryMount.incompatible':
    'Fits no camera: the battery has {sourceValue}, the cameras take {targetValue}.',
  'compatibility.batteryMount.ownCamera':
    'Does not fit its camera: the battery has {sourceValue}, the plate is {targetValue}.',
  'compatibility.videoSignal.incompatible':
    "Takes no camera's signal: the monitor has {sourceValue}, the cameras send {targetValue}.",
  'compatibility.videoSignal.degraded':
    "Set the camera's output lower: the monitor takes {sourceValue}, the cameras send {targetValue}.",
  'compatibility.powerConnector.noMatch':
    'No camera can power it directly: the monitor takes {sourceValue}, the cameras offer {targetValue}.',
  'compatibility.package.noSignal': '{device} takes no video signal that {camera} sends.',
  'compatibility.package.signalTooHigh': 'Set the output of {camera} lower for {device}.',
  'compatibility.package.twoTransmitters':
    '{monitor} has a transmitter of its own; {transmitter} may not be needed.',
  'compatibility.package.needsController': '{device} needs a motor controller.',
  'compatibility.package.needsGimbal': '{device} works only on a gimbal by {brand}.',
  'compatibility.package.gimbalOverloaded':
    '{gimbal} carries {payload}; the camera weighs at least {weight}.',
  'compatibility.package.ringGripWithoutGimbal': '{ringGrip} needs a gimbal.',
  'compatibility.package.batteryMount': '{battery} does not fit on a {plate} plate.',
}

/** What does not work together, as a sentence: `key` is the one that the checks answer. */
export const compatibilityText = (t: Translate, key: string, variables?: Variables): string =>
  t(key, english[key] ?? '', variables)

/** "31.11mm" as people write it: "31,11 mm" in German. */
const writeSize = (value: string) =>
  value.replace(/^([\d.]+)mm$/, (_, size) => `${formatQuantity(Number(size))} mm`)

/** What is wrong with a device of a gear list, as a sentence about it. */
export const issueText = (t: Translate, { messageKey, details }: CompatibilityIssue): string =>
  [
    compatibilityText(t, messageKey, {
      sourceValue: writeSize(details.sourceValue),
      targetValue: writeSize(details.targetValue),
    }),
    details.suggestion && compatibilityText(t, details.suggestion),
  ]
    .filter(Boolean)
    .join(' ')
