/*
 * Builds the English privacy policy as one LegalText value: a summary of three points with icons,
 * then sections that each have an id, a title and JSX. Most of it is fixed prose. Three facts
 * about the operator are read when the module loads and fill gaps in the sentences, OperatorFacts
 * stands in the first section, and the two lists of outside services become tables. The German
 * policy has the same sections under the same ids, so a change in what is promised has to be made
 * in both.
 */
import { Cloud, EyeOff, Smartphone } from 'lucide-react'
import { Link } from 'react-router'
import { getOperator } from '@/shared/services/operator'
import type { LegalText } from '../LegalPage'
import { OperatorFacts } from '../OperatorFacts'
import { askedByServer, reachedByBrowser } from '../outsideServices'
import { ServicesTable } from '../ServicesTable'

/**
 * Read once, when this module is first evaluated, so the operator has to be known by then; a later
 * change doesn't reach the text. getOperator() can give null, and the empty object lets the
 * destructuring go on with three undefined values. The policy still reads well without them: the
 * paragraph about questions and the sentence about the server's place drop out, and the sentence
 * about the authority takes its general ending.
 */
const { dataProtectionContact, supervisoryAuthority, serverLocation } = getOperator() ?? {}

/**
 * JSX drops a line break together with the spaces around it, so gaps next to inserted text are
 * written by hand. The server's place brings its own leading space: "Berlin" gives "… with others.
 * The server stands in Berlin." The authority needs none, because both endings begin with a
 * punctuation mark: ". Ours is X." or ", such as the one where you live." The id "responsible" is
 * the target of the link under "Your rights", so both change together. Periods such as 30 or 90
 * days are plain words here, tied to no setting, and have to follow the server's behavior by hand.
 */
export const privacyEnglish: LegalText = {
  summary: [
    {
      icon: Smartphone,
      text: (
        <>
          <b>Without an account</b> your projects are kept on your device only.
        </>
      ),
    },
    {
      icon: Cloud,
      text: (
        <>
          <b>With an account</b> they are mirrored to this server, and only after you said yes.
        </>
      ),
    },
    {
      icon: EyeOff,
      text: (
        <>
          <b>Nobody follows you.</b> Kelvora sets no cookies and shows no advertising.
        </>
      ),
    },
  ],
  sections: [
    {
      id: 'responsible',
      title: 'Who is responsible',
      text: (
        <>
          <OperatorFacts />
          {dataProtectionContact && <p>For questions about your data: {dataProtectionContact}</p>}
        </>
      ),
    },
    {
      id: 'device',
      title: 'What stays on your device',
      text: (
        <>
          <p>
            Projects, gear lists, people and files are kept in your browser’s own storage: its database and
            its private file system. PDF tools and camera tools work there, too: no file is sent anywhere. If
            you clear the browser’s data, they are gone. A <Link to="/settings#backup-file">backup</Link>{' '}
            keeps them.
          </p>
          <p>
            Besides your data Kelvora stores your settings, your sign-in and a copy of itself, so that it
            works without a network. If it asks at your first visit whether this browser may store things, you
            can change your answer in <Link to="/settings#your-data">Settings</Link>.
          </p>
        </>
      ),
    },
    {
      id: 'visits',
      title: 'What the server learns of a visit',
      text: (
        <>
          <p>
            To answer, the server needs your network address. It keeps no log of visits. Failed sign-ins are
            counted by address for a day, so that nobody can guess passwords.
          </p>
          <p>
            If you open a link that somebody sent you, to a project, a quote or a contract, the server shows
            what they shared. If you sign there, it keeps your name, address, signature and the time, for you
            and for whoever sent the contract.
          </p>
          <p>
            <b>If you write to us</b> under <Link to="/help/support">Help</Link>, or report a fault, the
            server keeps your text and what you let go along until it is settled, a year at most. Your name,
            your address and pictures reach support by mail alone.
          </p>
          <p>
            <b>If you search in Help,</b> the server counts the words and whether something was found, but not
            who searched.
          </p>
          <p>
            <b>If you sync,</b> the server counts how often each PDF tool and calculator is opened in a day,
            but not by whom.
          </p>
        </>
      ),
    },
    {
      id: 'account',
      title: 'With an account',
      text: (
        <>
          <p>
            The server keeps your email address, a fingerprint of your password from which nobody can read it,
            and of each device that is signed in its browser, its network address and the time.
          </p>
          <p>
            <b>Cloud sync</b> mirrors your records and files to the server, so that all your devices have
            them. It works only while you are signed in and have agreed to it. Everything travels encrypted.
            Contacts, contracts, invoices, expenses and other sensitive records are encrypted before they
            leave your device and stay so on the server; with an encryption password of your own, only you can
            read them there. Projects and gear lists can be read by the server, so that you can plan them with
            others.
            {serverLocation && ` The server stands in ${serverLocation}.`}
          </p>
          <p>
            <b>You can withdraw your consent</b> at any time in <Link to="/settings#consents">Settings</Link>.
            The server then erases its copy. What is on your device stays, and so does what others rely on:
            projects that they plan with you until you stop sharing them, contracts, and what you handed in.
            Numbers of invoices and what was filed with the tax office stay with your account.
          </p>
          <p>
            <b>Of each consent</b> we keep what it was for, the version of this policy, a fingerprint of the
            text that you saw, its language, when you gave and withdrew it, the browser and the first part of
            the network address. This proof outlives your account, but no longer says whose it was.
          </p>
          <p>
            <b>Those who run this installation</b> see how many people sync, and which cameras, devices and
            rules are frequent, but never whose they are: a name appears only if five accounts have it. If you
            rate a topic of Help, your answer is kept with your account and counted with those of others.
          </p>
          <p>
            <b>Planning together:</b> whoever you invite sees the project, and who changed what in the last 90
            days. Whoever has a public link sees what it shows until you end it.
          </p>
          <p>
            <b>Orders</b> from the store are kept with your account: what you ordered, its price, and where it
            went.
          </p>
          <p>
            <b>Deleting your account</b> in <Link to="/settings#account-data">Settings</Link> closes it at
            once. After 30 days everything is erased, except what belongs to others too, such as signed
            contracts, approved hours and expenses, and what you have added to their projects. Mails to you
            are erased after 30 days, too, and so is an account that was never confirmed.
          </p>
        </>
      ),
    },
    {
      id: 'switched-on',
      title: 'What you switch on',
      text: (
        <>
          <p>
            Some things need others. They begin when you switch them on, and end when you switch them off.
          </p>
          <table>
            <thead>
              <tr>
                <th>You switch on</th>
                <th>What is sent</th>
              </tr>
            </thead>
            <tbody>
              <tr>
                <td>News by email</td>
                <td>News about Kelvora, to your address</td>
              </tr>
              <tr>
                <td>Messages on this device</td>
                <td>Short, encrypted messages, by way of your browser’s maker</td>
              </tr>
              <tr>
                <td>Bank connection (FinTS)</td>
                <td>
                  Your access to the bank. The server asks your bank with it, holds it in its memory for half
                  a day at most, and stores it nowhere
                </td>
              </tr>
              <tr>
                <td>Address for invoices</td>
                <td>What suppliers send there, which the server keeps with your account</td>
              </tr>
              <tr>
                <td>Reading papers with AI</td>
                <td>Text and picture, to the provider of the AI model whose key you entered</td>
              </tr>
              <tr>
                <td>Tax filing (ELSTER)</td>
                <td>The return, to the tax office</td>
              </tr>
              <tr>
                <td>AI assistants</td>
                <td>
                  What you see here yourself, such as projects, contacts and invoices, as far as the assistant
                  asks for it with the key that you made; it may pass it on to its maker. The server notes for
                  90 days which records it read or changed, and keeps as long what it took away, so that you
                  can have it back
                </td>
              </tr>
              <tr>
                <td>Speaking in place of typing</td>
                <td>What you say, to the maker of your browser, where it is turned into text there</td>
              </tr>
              <tr>
                <td>Offshoot</td>
                <td>Which cards it copied, when and where to, from your computer to this server</td>
              </tr>
            </tbody>
          </table>
        </>
      ),
    },
    {
      id: 'services',
      title: 'Services outside',
      text: (
        <>
          <p>
            The server asks these in your place. They don’t learn who wants to know; only OpenAI can tell by
            the key that you entered.
          </p>
          <ServicesTable
            services={askedByServer}
            locale="en"
            titles={['Service', 'What for', 'What it is told']}
          />
          <p>
            It also fetches title and picture of pages that you put on a moodboard. Mails it hands to a mail
            service, which can read addresses and text. Your browser itself reaches the services below, and
            tells them its network address:
          </p>
          <ServicesTable
            services={reachedByBrowser}
            locale="en"
            titles={['Service', 'What for', 'What it is told']}
          />
          <p>Maps and other websites open only when you press a link to them.</p>
        </>
      ),
    },
    {
      id: 'reasons',
      title: 'Why this is allowed',
      text: (
        <ul>
          <li>Your account and your orders: because you asked for them (Art. 6 (1) b GDPR).</li>
          <li>Cloud sync, news and what you switch on: because you agreed (Art. 6 (1) a GDPR).</li>
          <li>
            Protection from attacks, proofs of consent, answers to what you write to us, and the count of
            searches and of what is used: because we have a legitimate interest in them (Art. 6 (1) f GDPR).
          </li>
          <li>Papers about orders, which the law makes us keep: because of that law (Art. 6 (1) c GDPR).</li>
        </ul>
      ),
    },
    {
      id: 'rights',
      title: 'Your rights',
      text: (
        <>
          <p>
            You can see what is stored about you, have it corrected or erased, take it along, limit its use,
            object to it, and withdraw any consent for the time to come. Most of this you can do yourself in{' '}
            <Link to="/settings#account-data">Settings</Link>. For the rest, write to whoever is named under{' '}
            <a href="#responsible">Who is responsible</a>.
          </p>
          <p>
            So that nobody else gets your data, write from your account’s address, or confirm your request by
            the mail that is sent there.
          </p>
          <p>
            You can also complain to a supervisory authority for data protection
            {supervisoryAuthority
              ? `. Ours is ${supervisoryAuthority}.`
              : ', such as the one where you live.'}
          </p>
        </>
      ),
    },
    {
      id: 'changes',
      title: 'Changes',
      text: (
        <p>
          When this policy changes, the date at its top does, too. Each consent names the version that you
          saw.
        </p>
      ),
    },
  ],
}
