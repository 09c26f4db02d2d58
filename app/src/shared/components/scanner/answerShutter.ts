import { haptic } from '@/data/native'

let speaker: AudioContext | undefined

/** A click of 30 ms. Devices without a loudspeaker, or whose browser keeps pages quiet, stay silent. */
async function click(): Promise<void> {
  speaker ??= new AudioContext()
  await speaker.resume()
  const start = speaker.currentTime
  const tone = speaker.createOscillator()
  const volume = speaker.createGain()
  tone.type = 'triangle'
  tone.frequency.setValueAtTime(1800, start)
  tone.frequency.exponentialRampToValueAtTime(500, start + 0.03)
  volume.gain.setValueAtTime(0.25, start)
  volume.gain.exponentialRampToValueAtTime(0.001, start + 0.03)
  tone.connect(volume).connect(speaker.destination)
  tone.start(start)
  tone.stop(start + 0.03)
}

/** Lets people hear and feel that a page was taken. Nobody waits for it, and nothing depends on it. */
export function answerShutter(): void {
  void haptic(10)
  click().catch(() => {}) // The picture is there all the same.
}
