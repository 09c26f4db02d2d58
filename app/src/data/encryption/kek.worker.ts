/*
 * Runs the slow key derivation off the page's thread, through comlink.
 */
import { expose } from 'comlink'
import { deriveKekBytes } from './deriveKekBytes'

expose(deriveKekBytes)
