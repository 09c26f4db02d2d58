/*
 * Holds the English terms of use as data: a summary of three pairs of icon and text, and a list of
 * titled sections whose texts are JSX. The operator's line is fetched once at load and woven into
 * the sections on orders, warranty and withdrawal, with a general phrase in its place where there
 * is none. The elements are built at load too, but OperatorFacts and Link inside them run when a
 * page renders them, so Link needs a router around it then. Section ids, periods and other figures
 * match those of the German text, so a change to one of them belongs in both.
 */
import { BatteryWarning, FileHeart, HardDrive } from 'lucide-react'
import { Link } from 'react-router'
import type { LegalText } from '../LegalPage'
import { OperatorFacts } from '../OperatorFacts'
import { operatorLine } from '../operatorLine'

/**
 * Read once, when the module loads, and shared by each place that names the operator; a value that
 * changes later doesn't reach the texts already built. With a falsy value the orders section opens
 * with the notice that no orders are taken. With null or undefined, the warranty, the withdrawal
 * and its form say "whoever is named in the imprint" instead. The value lands in the middle of
 * sentences, after "Write to", in brackets after "tell us" and between "To" and a colon, so it has
 * to read as one phrase without a full stop of its own.
 */
const operator = operatorLine()

/**
 * The withdrawal section links to "#withdrawal-form", the id of the section after it, so the two
 * must be renamed together; the link to Settings depends in the same way on the anchor
 * "signing-in". JSX drops a line break next to an element or expression, so {' '} keeps the space
 * without which "Write to" would run into the name. The withdrawal period starts after the day the
 * last piece arrives: goods taken on 1 March can be withdrawn until the end of 15 March, and a
 * statement sent that day is in time. The date mentioned under "Changes and law" is no field of
 * this object.
 */
export const termsEnglish: LegalText = {
  summary: [
    {
      icon: FileHeart,
      text: (
        <>
          <b>What you enter is yours.</b> Nobody else uses it, and you can take it along.
        </>
      ),
    },
    {
      icon: HardDrive,
      text: (
        <>
          <b>Keep a backup.</b> Without an account your data exists on your device only.
        </>
      ),
    },
    {
      icon: BatteryWarning,
      text: (
        <>
          <b>Check what counts.</b> Kelvora reckons from what it knows; on set you decide.
        </>
      ),
    },
  ],
  sections: [
    {
      id: 'kelvora',
      title: 'What this is about',
      text: (
        <>
          <p>
            Kelvora is a planner for film and photo crews. These terms count between you and whoever runs this
            installation:
          </p>
          <OperatorFacts />
          <p>Planning costs nothing and needs no account. Only accessories from the store are paid for.</p>
        </>
      ),
    },
    {
      id: 'account',
      title: 'Your account',
      text: (
        <p>
          With an account all your devices have your data, and you can plan with others. Give an address that
          you read, and keep your password to yourself. If you believe that somebody else knows it, change it
          at once in <Link to="/settings#signing-in">Settings</Link>. You can delete your account there at any
          time. We may close one that is used against these terms, and say why by mail.
        </p>
      ),
    },
    {
      id: 'yours',
      title: 'What you enter',
      text: (
        <p>
          Your projects, papers and files stay yours. We store them and send them to your devices and to those
          with whom you share them, and do nothing else with them. Enter data of other people only if you may,
          and only what the shoot needs.
        </p>
      ),
    },
    {
      id: 'sharing',
      title: 'Sharing and signing',
      text: (
        <p>
          You decide who sees a project, and you can end it. What others have saved or printed by then, they
          keep. Contracts, quotes and invoices that you write here count between you and the other side; we
          are no part of them, and don’t check whether they are valid.
        </p>
      ),
    },
    {
      id: 'results',
      title: 'Results',
      text: (
        <p>
          Runtimes, depth of field, hours, allowances and taxes follow from what was entered and from what
          makers and authorities publish. A cold day, an old battery or a new rule can change them. Check what
          money or safety depends on: power and rigging with those who are responsible on set, taxes with a
          tax adviser.
        </p>
      ),
    },
    {
      id: 'fair-use',
      title: 'What is not allowed',
      text: (
        <p>
          Don’t use Kelvora to break the law, to get at data of others, to send mails that nobody wants, or to
          overload the server.
        </p>
      ),
    },
    {
      id: 'availability',
      title: 'When the server is away',
      text: (
        <p>
          The planner works on your device, also without a network. Accounts, sync and shared projects need
          the server. We keep it running as well as we can, but now and then it needs care, and we don’t
          promise that it always answers. Your devices send what has changed once it is back.
        </p>
      ),
    },
    {
      id: 'liability',
      title: 'Liability',
      text: (
        <>
          <p>
            We are liable without limit for intent and gross negligence, for harm to life, body or health, for
            what we guaranteed, and under the Product Liability Act.
          </p>
          <p>
            For slight negligence we are liable only where we break a duty without which the contract would
            make no sense, and then for the damage that could typically be foreseen. Of lost data this is what
            it takes to restore it from a backup.
          </p>
        </>
      ),
    },
    {
      id: 'orders',
      title: 'Ordering accessories',
      text: (
        <>
          {!operator && (
            <p>This installation names no operator and takes no orders. Where one is named, this counts:</p>
          )}
          <p>
            The products in the store are no binding offer yet. You see your whole order before you send it,
            and can change it. With the button that names the sum you order and pay. The contract is made when
            we confirm the order by mail; that mail holds all of it.
          </p>
          <p>
            Prices include VAT. Shipping is added; what it costs stands in the cart for your country. You pay
            with the payment provider, on its own page.
          </p>
        </>
      ),
    },
    {
      id: 'delivery',
      title: 'Delivery',
      text: (
        <p>
          We make and pack your order within 2 working days of payment. It is then 2 to 7 days on its way. We
          deliver to the countries that the cart offers. Outside the EU, customs may ask for duties and taxes,
          which you pay.
        </p>
      ),
    },
    {
      id: 'warranty',
      title: 'Warranty',
      text: (
        <p>
          If something is faulty or not what you ordered, you have your rights by law for two years after you
          got it: we repair or replace it, and if that fails, you can have money back or return it. Write to{' '}
          {operator ?? 'whoever is named in the imprint'}.
        </p>
      ),
    },
    {
      id: 'withdrawal',
      title: 'Right of withdrawal',
      text: (
        <>
          <p>
            As a consumer you have the right to withdraw from this contract within 14 days without giving any
            reason. The period ends 14 days after the day on which you, or somebody whom you named and who is
            not the carrier, took the last piece of the order into possession.
          </p>
          <p>
            To withdraw, you must tell us ({operator ?? 'whoever is named in the imprint'}) of your decision
            by a clear statement, such as a letter or an email. You can use the{' '}
            <a href="#withdrawal-form">form</a> below, but you don’t have to. It is enough to send your
            statement before the period ends.
          </p>
          <h3>What follows</h3>
          <p>
            If you withdraw, we pay back all that we received from you, including the cost of delivery (but
            not what a more expensive delivery than our cheapest standard one cost in addition), at once and
            at the latest 14 days after the day on which your statement reached us. We use the means of
            payment that you used, unless we agree on another with you, and charge nothing for it. We may wait
            until we have the goods back, or until you have shown that you sent them, whichever is earlier.
          </p>
          <p>
            Send the goods back to us at once, at the latest 14 days after the day on which you told us of
            your withdrawal. It is enough to send them before these 14 days end. You pay for sending them
            back. For a loss in value you pay only if you handled the goods in a way that was not needed to
            see what they are and how they work.
          </p>
          <h3>Exception</h3>
          <p>
            There is no right of withdrawal for goods that are made to your own wishes, such as tags with your
            own text.
          </p>
        </>
      ),
    },
    {
      id: 'withdrawal-form',
      title: 'Form for a withdrawal',
      text: (
        <>
          <p>If you want to withdraw from the contract, fill in this form and send it back.</p>
          <ul>
            <li>To {operator ?? 'whoever is named in the imprint'}:</li>
            <li>I/we (*) hereby withdraw from my/our (*) contract of sale of the following goods:</li>
            <li>Ordered on (*) / received on (*):</li>
            <li>Name of the consumer(s):</li>
            <li>Address of the consumer(s):</li>
            <li>Signature of the consumer(s), only if this form is sent on paper:</li>
            <li>Date:</li>
          </ul>
          <p>(*) Cross out what doesn’t apply.</p>
        </>
      ),
    },
    {
      id: 'changes',
      title: 'Changes and law',
      text: (
        <>
          <p>
            When these terms change, the date at their top does, too. If you have an account, we tell you six
            weeks before by mail; if you don’t agree, you can delete your account. For an order the terms of
            its day count.
          </p>
          <p>
            German law applies. If you are a consumer and live in another country, the protection that its law
            gives you stays.
          </p>
        </>
      ),
    },
  ],
}
