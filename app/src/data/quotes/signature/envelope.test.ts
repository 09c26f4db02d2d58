/*
 * Checks the way of an envelope from building through issuing to signing, with fixed times so that
 * expiry doesn't depend on the clock. The refusals covered are a second signature, missing
 * consent, a missing picture and a late date.
 */
import { expect, it } from 'vitest'
import {
  applySelfHostedSignature,
  buildSelfHostedEnvelope,
  issueEnvelope,
  mintSigningToken,
} from './envelope'

const nowIso = '2026-03-01T10:00:00.000Z'
/**
 * Issues the envelope at once, because one that is merely created can't be signed.
 */
const build = (ttlDays?: number) =>
  issueEnvelope(
    buildSelfHostedEnvelope({
      documentType: 'quote',
      documentId: 'q',
      nowIso,
      signerName: 'Jorid',
      ...(ttlDays !== undefined && { ttlDays }),
    }),
    nowIso,
  )
const signing = { signatureImage: 'data:image/png;base64,AA', consent: true, signedAtIso: nowIso }

it('signs once, with a picture and consent, in time', () => {
  expect(mintSigningToken()).toMatch(/^[0-9a-f]{64}$/)
  // The empty name here shows that the one from the envelope is kept.
  const signed = applySelfHostedSignature(build(), { ...signing, signerName: '' })
  expect(signed).toMatchObject({ status: 'signed', signerName: 'Jorid', signedAt: nowIso, quoteId: 'q' })
  expect(() => applySelfHostedSignature(signed, signing)).toThrow('Cannot sign: signed ↛ signed.')
  expect(() => applySelfHostedSignature(build(), { ...signing, consent: false })).toThrow('explicit consent')
  expect(() => applySelfHostedSignature(build(), { ...signing, signatureImage: null })).toThrow(
    'signatureImage',
  )
  // With a life of 0 days the envelope expires at nowIso itself, so one millisecond later is
  // already too late.
  const late = { ...signing, signedAtIso: '2026-03-01T10:00:00.001Z' }
  expect(() => applySelfHostedSignature(build(0), late)).toThrow('has expired')
})
