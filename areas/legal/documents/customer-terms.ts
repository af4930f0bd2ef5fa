import {
  type DocumentVersions,
  legalDocument,
  type LegalDocument,
  list,
  paragraph,
  steps,
  table,
} from '@/areas/legal/documents/legal-document';
import { companyIdentity, inHours, refundTableRows } from '@/areas/legal/documents/written-values';
import type { LegalValues } from '@/services/legal/legal-values.service';

// A text in quotes is fixed; one in backticks has a value of the service in it.

export function customerTerms(
  values: LegalValues,
  versions: DocumentVersions,
  dateLabel: string,
): LegalDocument {
  const company = companyIdentity(values);
  const tin = values.company.tin.trim();
  const reportWindow = inHours(values.reportWindowHours);
  return legalDocument({
    id: versions.termsOfService,
    dateLabel,
    title: 'Dalvenora Terms for Customers',
    summary: [
      'Dalvenora brings you together with independent Service Providers. They do the work and are responsible for it.',
      'You pay in the app. We hold your payment until the job is done.',
      `If something is wrong, report it in the app within ${reportWindow} after the Service Provider marks the job done.`,
      'We hear both sides and then decide: you get all of your money back, a part of it, or none.',
      'We are not an insurer and give no guarantee. The rights that the law gives you stay as they are.',
    ],
    sections: [
      [
        'Who we are',
        paragraph(
          `These terms are between you and ${company}${tin && `, TIN ${tin}`} ("Dalvenora", "we").`,
        ),
        paragraph(
          `If you have a question, tap Message support in the app first. You can also write to ${values.supportEmail}.`,
        ),
      ],
      [
        'When these terms apply',
        paragraph(
          'They apply from the moment you create an account or send a request. You must be 18 or older.',
        ),
        paragraph(
          'How we handle your personal data is in the Privacy Policy, which is a separate document.',
        ),
      ],
      [
        'Your account',
        paragraph(
          'You sign in with a one-time code, or in another way that the app offers. Keep your phone and your e-mail safe, and never give a code to anybody, not even to us. Tell support at once if somebody else has used your account. Each person may have one account.',
        ),
      ],
      [
        'What we do, and what we do not do',
        list(
          'We list Service Providers, pass your requests on to them, take your payment, keep the chats and records of your bookings, and help when something goes wrong.',
          'We check the identity of every Service Provider with an ID and a selfie before we approve them. Clearances, such as an NBI clearance, are optional.',
          'Service Providers are independent businesses, not our employees. They set their own prices.',
          'We do not do the work ourselves, and we do not direct it.',
        ),
      ],
      [
        'Prices and payment',
        list(
          'The total that the app shows before you pay is what you pay.',
          'Pay only in the app, never in cash. We can hold and refund only what was paid in the app.',
          'Extra work costs extra only after you have approved it in the app.',
          'The Service Provider is the seller of the service. Ask them for an invoice if you need one.',
          'The payment record in the app is not a tax invoice.',
        ),
      ],
      [
        'How we hold your payment',
        list(
          'We hold your payment until the job is done. Only then does it go to the Service Provider.',
          `The job counts as done when you confirm it. If you neither confirm it nor report a problem, it counts as done ${reportWindow} after the Service Provider marks it done.`,
          'Once the Service Provider has been paid, we can no longer refund you.',
        ),
      ],
      [
        'Cancelling a paid booking',
        paragraph(
          'What you get back goes to your Dalvenora wallet. How much it is depends on when you cancel:',
        ),
        table(['When you cancel', 'What you get back'], refundTableRows(values)),
        paragraph('The percentages are of the service price, without the service fee.'),
        paragraph(
          'If the Service Provider does not come, report it on the booking page. You get the full amount back.',
        ),
        paragraph(
          'If the Service Provider cancels, you can send your request to others from the booking page. If you have a question about your payment, message support.',
        ),
      ],
      [
        'When something goes wrong',
        steps(
          `Report the problem on the booking page within ${reportWindow} after the Service Provider marks the job done. Photos help.`,
          'We go on holding the payment and ask both sides what happened.',
          'We look at the booking, the chat and the photos and decide in good faith. We aim to do so within 7 days.',
          'You get a full refund, a part of it or none, or the Service Provider comes back to put the work right.',
          'If you do not agree, you can ask once for a second look, within 7 days after the decision.',
        ),
        paragraph(
          'This review is not an insurance. It takes away none of your rights against the Service Provider, such as the guarantee of 90 days that the law gives you on their work.',
        ),
      ],
      [
        'No guarantee, no insurance',
        paragraph(
          'We do not guarantee the work of a Service Provider, and we do not insure you, your home or your things. Ask the Service Provider before the job whether they are insured.',
        ),
      ],
      [
        'Your wallet',
        list(
          'Refunds go to your Dalvenora wallet, and you can pay for bookings with them.',
          'Money in the wallet cannot be taken out as cash today.',
          'An account with money in its wallet cannot be closed. Use the money first, or message support.',
        ),
      ],
      [
        'Credits and promo codes',
        paragraph(
          'Credits and promo codes have rules of their own, which the app shows with them. They have no cash value and may expire. A refund that we owe you is never paid in them.',
        ),
      ],
      [
        'What we ask of you',
        list(
          'Tell the truth about yourself, the job and the place.',
          'Make sure that the Service Provider can get in and can work safely.',
          'Treat people with respect. Harassment, threats and discrimination have no place here.',
          'Ask for nothing that is against the law.',
          'Never use Dalvenora to exploit or endanger a child. We close the account of anybody who does, and report them to the authorities.',
        ),
      ],
      [
        'Reviews and what you upload',
        list(
          'Write honest reviews about jobs that you booked. We hide abusive ones.',
          'Your photos, texts and voice notes stay yours. You allow us to store them and to show them to the people who need them for your bookings.',
          'We do not use them in advertising without asking you.',
        ),
      ],
      [
        'How far we are liable',
        list(
          'The Service Provider is liable for their work.',
          'As far as the law allows, we are not liable for what a Service Provider does or fails to do.',
          'This limit does not apply to fraud, intent or gross negligence on our side, or where the law allows no limit.',
          'Neither you nor we are liable for what nobody could prevent, such as a typhoon, an earthquake or a power failure.',
        ),
      ],
      [
        'Costs that you cause',
        paragraph(
          'If you break these terms or the law and others make claims against us because of it, you cover what that reasonably costs us.',
        ),
      ],
      [
        'Closing or suspending an account',
        list(
          'You can close your account in the app at any time, once its bookings are finished and its wallet is empty.',
          'We may suspend an account that breaks these terms or puts people at risk. You can ask support to look at it again.',
          'We keep records for as long as the law or a lawful order requires, also after an account is closed.',
        ),
      ],
      [
        'Changes to these terms',
        paragraph(
          'When we change these terms, the new text appears in the app with a new version number. For a big change we may ask you to accept it before you go on.',
        ),
      ],
      [
        'Your rights and the law',
        list(
          'Nothing in these terms takes away a right that the law gives you as a consumer.',
          'Start with a problem report or with support. If that has not helped within 7 days, you can go to the Department of Trade and Industry, and about personal data to the National Privacy Commission.',
          'The law of the Philippines applies, and its courts decide.',
        ),
      ],
      [
        'The agreement as a whole',
        paragraph(
          'If a part of these terms is not valid, the rest still applies. These terms are the whole agreement between you and us about using the app as a customer.',
        ),
      ],
    ],
  });
}
