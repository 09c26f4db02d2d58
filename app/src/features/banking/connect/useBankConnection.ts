import type { FintsAccount } from '@common/banking/fints'
import { useEffect, useRef, useState } from 'react'
import { askForLines, bankRelay, linesOf, noteConnection } from '@/core/banking'
import { FintsError } from '@/data/banking/fints/fintsError'
import { faultsOfLines } from '@/data/banking/fints/fintsLines'
import type { BankReply } from '@/data/banking/services/fintsRelay'
import type { BankAccount } from '@/data/records/bankAccounts'
import { reportError } from '@/shared/services/logger'
import type { ReadStatement } from '../import/readStatement'

type Login = { state: 'login' }
type Done = { state: 'done'; statements: ReadStatement[]; missed: readonly MissedAccount[] }
export type ConnectionStep = Login | Extract<BankReply, { state: 'method' | 'medium' | 'tan' }> | Done

type Account = Pick<FintsAccount, 'iban' | 'accountId'>

/** An account whose lines did not come, and why. */
export interface MissedAccount extends Account {
  fault: FintsError
}

const transport = 'FINTS_TRANSPORT_ERROR'
/** Faults that no other account of the same bank would be spared. */
const faultsOfAll = new Set([transport, 'FINTS_RECONNECT', 'FINTS_PIN_INVALID', 'FINTS_BANK_SILENT'])
/** Faults after which the server has no connection any more: it wants the PIN again. */
const endings = new Set(['FINTS_RECONNECT', 'FINTS_PIN_INVALID'])

/**
 * The way to a bank's lines: login, choice of how to confirm, TANs, and then the lines of one account after the other.
 * Connections that still stand begin with the lines.
 */
export function useBankConnection(connected: readonly BankAccount[]) {
  const [step, setStep] = useState<ConnectionStep>({ state: 'login' })
  const [isBusy, setIsBusy] = useState(false)
  const [fault, setFault] = useState<FintsError | null>(null)
  const isGone = useRef(false)
  /** Accounts that are still to be asked, the first of them now. */
  const waiting = useRef<readonly Account[]>([])
  const statements = useRef<ReadStatement[]>([])
  const missed = useRef<MissedAccount[]>([])
  const credential = useRef('')

  const follow = async (reply: BankReply): Promise<void> => {
    if (isGone.current) return
    credential.current = reply.credentialId
    if (reply.state === 'ready') waiting.current = reply.accounts
    else if (reply.state === 'lines') {
      const [account, ...others] = waiting.current
      const lines = linesOf(reply)
      const { opening } = reply
      if (account) {
        statements.current.push({
          iban: account.iban || null,
          lines,
          faults: faultsOfLines(reply.lines),
          pending: 0,
          ...(opening && { camt: { ...opening, to: null, closing: null } }),
        })
      }
      waiting.current = others
    } else {
      setStep(reply)
      return
    }
    await askNext()
  }
  const askNext = async (): Promise<void> => {
    const [next] = waiting.current
    if (next) return follow(await askForLines(credential.current, next))
    noteAccounts()
    setStep({ state: 'done', statements: statements.current, missed: missed.current })
  }
  const hasEnded = () => missed.current.some(({ fault }) => endings.has(fault.code))
  /** Those that were missed belong to the connection too, and are asked again the next time. */
  const noteAccounts = () =>
    noteConnection(
      [...statements.current, ...missed.current].flatMap(({ iban }) => iban || []),
      credential.current,
      hasEnded() ? 'requires_tan' : 'active',
    )
  /** Leaves out the account that was asked. Answers whether the others have brought anything, or still may. */
  const passOver = (told: FintsError): boolean => {
    const [, ...others] = waiting.current
    const isOver = faultsOfAll.has(told.code)
    const left = isOver ? waiting.current : waiting.current.slice(0, 1)
    missed.current.push(...left.map((account) => ({ ...account, fault: told })))
    waiting.current = isOver ? [] : others
    return waiting.current.length > 0 || statements.current.length > 0
  }
  const goOn = async (work: () => Promise<void>): Promise<void> => {
    try {
      await work()
    } catch (error) {
      if (isGone.current) return
      const told = error instanceof FintsError ? error : new FintsError(transport, '', 'useBankConnection')
      // What was typed is in no error: this names the step alone.
      reportError({ message: `A bank was not reached (${told.code})`, source: 'useBankConnection' })
      if (passOver(told)) return goOn(askNext)
      if (hasEnded()) noteAccounts()
      missed.current = []
      setFault(told)
      setStep({ state: 'login' })
    }
  }
  const run = async (ask: () => Promise<BankReply>) => {
    setIsBusy(true)
    setFault(null)
    await goOn(async () => follow(await ask()))
    if (!isGone.current) setIsBusy(false)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the connection with which it opened
  useEffect(() => {
    isGone.current = false
    const credentialId = connected[0]?.fintsCredentialId
    if (credentialId) {
      const accounts = connected
        .filter((account) => account.fintsCredentialId === credentialId)
        .map(({ iban }) => ({ iban: iban ?? '', accountId: iban ?? '' }))
      waiting.current = accounts
      credential.current = credentialId
      if (accounts[0]) void run(() => askForLines(credentialId, accounts[0] as Account))
    }
    return () => {
      isGone.current = true
    }
  }, [])
  return {
    step,
    isBusy,
    fault,
    login: (bankId: string, secrets: { login: string; pin: string }) =>
      void run(() => bankRelay.connect(bankId, secrets)),
    proceed: (credentialId: string, given: { methodId?: number; medium?: string; tan?: string }) =>
      void run(() => bankRelay.proceed({ credentialId, ...given })),
    /** Accounts that the import has added belong to the connection too. */
    finish: () => {
      if (step.state === 'done') noteAccounts()
    },
  }
}
