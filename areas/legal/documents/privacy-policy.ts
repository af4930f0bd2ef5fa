import {
  type DocumentVersions,
  legalDocument,
  type LegalDocument,
  list,
  paragraph,
  table,
} from '@/areas/legal/documents/legal-document';
import { companyIdentity, inDays, inHours } from '@/areas/legal/documents/written-values';
import type { LegalValues } from '@/services/legal/legal-values.service';

// A text in quotes is fixed; one in backticks has a value of the service in it.

export function privacyPolicy(
  values: LegalValues,
  versions: DocumentVersions,
  dateLabel: string,
): LegalDocument {
  const { retention, supportEmail } = values;
  return legalDocument({
    id: versions.privacyPolicy,
    dateLabel,
    title: 'Dalvenora Privacy Policy',
    sections: [
      [
        'Who is responsible for your data',
        paragraph(
          `${companyIdentity(values)} ("Dalvenora", "we") is responsible for your personal data in the Dalvenora app and on its website.`,
        ),
        paragraph(
          'We have not named a data protection officer yet. Our support team takes all privacy requests. You can reach it in two ways:',
        ),
        list(
          'In the app: tap Message support, write "Privacy request" and choose Talk to a person.',
          `By e-mail: ${supportEmail}`,
        ),
      ],
      [
        'What we collect',
        table(
          ['Kind of data', 'Examples'],
          [
            ['Account', 'your name, mobile number, e-mail address, photo and ways to sign in'],
            [
              'Addresses and location',
              'the addresses that you save, and where your phone is when you allow it',
            ],
            [
              'Requests and bookings',
              'what you ask for, with photos, videos and voice notes, and the quotes, times and prices',
            ],
            ['Messages and calls', 'your chats, and when you called whom and for how long'],
            [
              'Payments',
              'amounts, ways to pay, refunds, payouts and the accounts they go to; the number of your card stays with the payment company',
            ],
            ['Reviews', 'the stars and words that you give and get'],
            [
              'Checks of Service Providers',
              'identity documents, a selfie, clearances and certificates',
            ],
            [
              'Tax details',
              'what the law wants to know about the earnings of Service Providers, such as their TIN',
            ],
            [
              'Device and safety',
              'the kind of phone, the version of the app, sign-ins, and reports of faults and misuse',
            ],
            [
              'Feedback',
              'what you write or record for us, the screenshots that you add, and while you record, the screens that you open and where you tap',
            ],
          ],
        ),
      ],
      [
        'Why we use it',
        table(
          ['Purpose', 'Legal basis'],
          [
            ['Running the service, from request to payment', 'our contract with you'],
            [
              'Checking Service Providers',
              'their consent; for the identity document also a legal duty',
            ],
            ['Keeping money and tax records', 'a legal duty'],
            [
              'Preventing fraud and keeping people safe',
              'our legitimate interest, and a legal duty',
            ],
            ['Finding faults in the app and improving it', 'our legitimate interest'],
            [
              'Precise location, voice feedback and optional marketing',
              'your consent, which you can withdraw in the app at any time',
            ],
          ],
        ),
        paragraph('We do not sell your data, and there are no advertising trackers in the app.'),
      ],
      [
        'Who else sees it',
        paragraph(
          'The other side of a booking sees what it needs for the job: your name and photo, your messages, and once you have booked, the address and a way to reach you.',
        ),
        paragraph(
          'Our staff see only what their work needs, such as a booking that you ask support about. AI tools that work for us help them to read and sort voice feedback.',
        ),
        paragraph('These services process data for us:'),
        table(
          ['Service', 'What it does, the data it gets, and where'],
          [
            [
              'Server and file hosting',
              'keeps our servers, records and files, and so all data in this policy; in data centres that may be abroad',
            ],
            [
              'Firebase Cloud Messaging (Google)',
              'brings notifications to your phone; it gets their text and an id of your phone; abroad',
            ],
            ['Expo', 'brings notifications to older versions of the app; it gets the same; abroad'],
            [
              'Google Maps, OpenStreetMap and MapTiler',
              'show maps and find addresses; they get what you search and the part of the map that you see; abroad',
            ],
            [
              'Text message company',
              'sends sign-in codes and notices by SMS; it gets your mobile number and the text; one of three companies, whichever we have switched on, in the Philippines or abroad',
            ],
            [
              'WhatsApp (Meta)',
              'sends sign-in codes; it gets your mobile number and the code; abroad',
            ],
            [
              'E-mail company',
              'sends sign-in codes by e-mail; it gets your e-mail address and the text; it may be abroad',
            ],
            [
              'Payment company',
              'takes payments by card and e-wallet; it gets the amount and what you type on its page; it may be abroad',
            ],
            [
              'Turnstile (Cloudflare)',
              'checks after several wrong codes that you are not a robot; it gets your internet address and details of your phone; abroad',
            ],
            [
              'Sentry',
              'collects error reports; it gets what went wrong and details of your phone; abroad',
            ],
            [
              'Google or Facebook',
              'signs you in when you choose so; it learns that you use Dalvenora, and we get your name and e-mail address; abroad',
            ],
          ],
        ),
        paragraph('Calls in the app run on our own server.'),
        paragraph(
          'When you ask for directions, a map app on your phone opens and gets the address. Its own privacy policy applies there.',
        ),
        paragraph(
          'When data goes abroad, we stay responsible for it and have the service protect it as the law of the Philippines demands.',
        ),
      ],
      [
        'What the app decides by itself',
        list(
          'It decides which Service Providers see a request, and in which order: by rating, distance and the share of requests that they accept.',
          `Service Providers with an average rating below ${values.ratingFloor} stars, from ${values.ratingMinReviews} or more reviews, get no new requests.`,
          "A Service Provider's level can add weight in that order.",
          'It hides phone numbers and other contact details in chats until the booking is paid.',
          `It confirms a finished job by itself when ${inHours(values.reportWindowHours)} pass without a problem report.`,
          'It refunds a booking by itself when the customer reports that the Service Provider did not come.',
        ),
        paragraph('You can ask support to have a person look at any of these decisions.'),
      ],
      [
        'How long we keep it',
        paragraph('We keep data only for as long as we need it or the law requires:'),
        table(
          ['Data', 'How long'],
          [
            [
              'Your account',
              `until you close it; after that you have ${inDays(retention.coolingOffDays)} to change your mind before it is deactivated and made anonymous`,
            ],
            ['Booking, payment and tax records', 'as long as tax and accounting law requires'],
            [
              'Booking photos, job addresses, support and dispute records',
              'as long as a claim about the booking is possible',
            ],
            [
              'Photos, videos and voice notes of requests and chats',
              'as long as the request or chat; uploads that were never used go after 24 hours',
            ],
            [
              'Identity documents, selfie and clearances of Service Providers',
              'as long as they work with us, and then as long as the law requires',
            ],
            ['Answers in an unfinished Service Provider application', '30 days'],
            ['Sign-in codes sent by SMS or WhatsApp', 'until they are used or run out'],
            ['Records of sign-in messages sent', inDays(retention.smsCodeRecordDays)],
            ['Records of e-mail sign-in requests', inDays(retention.emailSignInRecordDays)],
            ['Words searched on the coming-soon screens', inDays(retention.comingSoonSearchDays)],
            [
              'Voice feedback',
              `${inDays(retention.voiceFeedbackDays)}, unless you delete it sooner`,
            ],
            ['Files with a copy of your data', inDays(retention.dataExportDays)],
            ['Backups', inDays(retention.backupDays)],
            ['Security and sign-in logs', 'as long as we need them to keep accounts safe'],
          ],
        ),
        paragraph(
          'What we must keep after you close your account is used only for the purpose that we keep it for.',
        ),
      ],
      [
        'How we protect it',
        paragraph(
          'Data travels encrypted, and only people who need it for their work can open it. If a breach puts you at risk, we tell you and the National Privacy Commission as quickly as the law requires.',
        ),
      ],
      [
        'Courts and authorities',
        paragraph(
          'We hand data to a court or an authority only when the law obliges us to, and only what was asked for.',
        ),
      ],
      [
        'Your rights',
        paragraph(
          'You can ask to see your data, to get a copy, to have it corrected or deleted, and to have us stop using it. You can take back a consent at any time.',
        ),
        paragraph(
          'In the app, open Data and privacy in your account, then Data rights. You can also ask our support team:',
        ),
        list(
          'Tap Message support, write "Privacy request" and choose Talk to a person.',
          `Write to ${supportEmail}.`,
        ),
        paragraph(
          'We aim to answer within 15 days. Records that the law requires us to keep cannot be deleted earlier.',
        ),
        paragraph(
          'If you are not satisfied, you can complain to the National Privacy Commission: privacy.gov.ph.',
        ),
      ],
      [
        'Cookies and browser storage',
        paragraph(
          'On our website we keep only what it needs to work in your browser, such as your sign-in. There are no advertising cookies.',
        ),
      ],
      [
        'Children',
        paragraph(
          'Dalvenora is for adults. If a child has given us data, tell support and we delete it.',
        ),
      ],
      [
        'Changes to this policy',
        paragraph('Before a big change to this policy, you get a notice in the app.'),
      ],
    ],
  });
}
