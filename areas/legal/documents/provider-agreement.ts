import {
  type DocumentVersions,
  legalDocument,
  type LegalDocument,
  list,
  paragraph,
  steps,
} from '@/areas/legal/documents/legal-document';
import { companyIdentity, inHours, tierBonusText } from '@/areas/legal/documents/written-values';
import type { LegalValues } from '@/services/legal/legal-values.service';

// A text in quotes is fixed; one in backticks has a value of the service in it.

export function providerAgreement(
  values: LegalValues,
  versions: DocumentVersions,
  dateLabel: string,
  { formatPeso }: { formatPeso: (centavos: number) => string },
): LegalDocument {
  return legalDocument({
    id: versions.serviceProviderAgreement,
    dateLabel,
    title: 'Dalvenora Service Provider Agreement',
    summary: [
      'You run your own business. You choose your jobs, your hours and your prices.',
      'You are responsible for your work, your materials and any damage you cause.',
      'Customers pay in the app. We hold the payment until the job is done and then pay you, less our commission.',
      'If a customer reports a problem, the pay for that job waits until it is decided. You can ask once for a second look.',
      'Keep the customers that you meet on Dalvenora, and their payments, in the app.',
    ],
    summaryNote: 'If anything here is unclear, ask support before you agree.',
    sections: [
      [
        'Who this agreement is between',
        paragraph(
          `It is between you and ${companyIdentity(values)} ("Dalvenora", "we"). The Terms for Customers and the Privacy Policy apply beside it.`,
        ),
        paragraph('You must be 18 or older and allowed to work in the Philippines.'),
      ],
      [
        'You are independent',
        list(
          'You are an independent business, not our employee, agent or partner.',
          'You choose which jobs you take. You may turn any of them down.',
          'You choose your hours and how you do the work.',
          'You may work through other platforms and for customers of your own.',
          'You set your prices.',
        ),
      ],
      [
        'Who does what',
        paragraph(
          'You are the seller of the service, and the customer is your customer. We run the app, collect the payment for you and keep the records.',
        ),
      ],
      [
        'Your work',
        list(
          'Work with care, and do what you and the customer agreed in the app.',
          'You answer for your work, your materials and any damage that you cause.',
          'The law gives the customer a guarantee of 90 days on your work. Put right what falls under it.',
          'Do work that needs a license only if you have it.',
          'Take photos before and after the job. They protect you when there is a question later.',
        ),
      ],
      [
        'Insurance',
        paragraph(
          'We encourage you to insure yourself and your work, but we do not require it. We insure neither you nor the people who work with you.',
        ),
      ],
      [
        'Our commission',
        list(
          'We keep a commission from every job. Earnings shows how much it is.',
          'The commission of a job is fixed when the job is booked or moved to another time.',
          'A new rate applies only to jobs that are booked or moved after it starts.',
        ),
      ],
      [
        'Getting paid',
        list(
          'The customer pays in the app, and we hold the payment while you work.',
          `It becomes yours, less our commission, when the customer confirms the job, or when ${inHours(values.reportWindowHours)} pass after you mark it done and no problem is reported.`,
          `You can withdraw ${formatPeso(values.minimumWithdrawalCentavos)} or more to an e-wallet or a bank account, one withdrawal at a time. We look at each one, and there may be extra checks and a waiting time, for example after you change your payout account.`,
          'Never take cash for a job from the app.',
        ),
      ],
      [
        'When a customer reports a problem',
        steps(
          `We tell you, and you have ${inHours(values.providerAnswerHours)} to answer.`,
          'We hold the payment for that job until the report is decided.',
          'We decide in good faith, by what you both say, the booking, the chat and the photos.',
          'You get the full payment, a part of it or none, or you go back and put the work right.',
          'If money that you have already been paid must go back to the customer, we take it from your later payouts.',
        ),
      ],
      [
        'A second look',
        paragraph(
          "If you do not agree with a decision, you can ask once for a second look, within 7 days after it, in the job's support chat.",
        ),
      ],
      [
        'How requests reach you',
        list(
          'Requests go to Service Providers who offer the service nearby. Your rating, your distance to the job and your share of accepted requests decide the order.',
          `With an average rating below ${values.ratingFloor} stars, from ${values.ratingMinReviews} or more reviews, you get no new requests.`,
          `Your level as a Service Provider can count too. ${tierBonusText(values)}`,
          'Jobs that you cancel after you took them count against you. Requests that you turn down before that are no cancellations.',
        ),
      ],
      [
        'Respect and safety',
        list(
          'Harassment, threats and discrimination have no place here, from you or towards you.',
          'Leave a job that is not safe, and report it in the app.',
          'We may pause your account while we look into a complaint about safety.',
          'Never exploit or endanger a child. We close the account of anybody who does, and report them to the authorities.',
        ),
      ],
      [
        'Keep it in the app',
        list(
          'Do not book or take payment outside the app from customers that you meet through it.',
          'The app hides contact details in chats until the booking is paid.',
          'This rule holds for each customer until 12 months after your last job with them in the app.',
        ),
      ],
      [
        "Customers' information",
        list(
          'Use it only for the job that you got it for.',
          'Show it to nobody who does not need it for that job.',
          'Post no photos of a home or a person without their consent.',
          'Delete it from your phone when you no longer need it.',
          'Tell support at once if it is lost or somebody else has seen it.',
        ),
      ],
      [
        'The checks that we do',
        list(
          'We check your identity with an ID and a selfie before we approve you.',
          'Clearances, such as an NBI clearance, are optional.',
          'Your profile shows what we have checked, and until when a clearance is valid.',
          'We may ask for new documents when yours run out or something has changed.',
        ),
      ],
      [
        'People who work with you',
        paragraph(
          'You may bring helpers and team members. You choose and pay them, they keep to this agreement as you do, and you answer for their work.',
        ),
      ],
      [
        'Taxes',
        list(
          'You register your business, issue your invoices and pay your taxes yourself.',
          'The law may require us to withhold tax from your payouts, for example once you earn more than ₱500,000 a year.',
        ),
      ],
      [
        'Costs that you cause',
        paragraph(
          'If others make claims against us because of your work, or because you broke this agreement or the law, you cover what that reasonably costs us.',
        ),
      ],
      [
        'How far we are liable',
        paragraph(
          'As far as the law allows, we are not liable to you for what a customer does or fails to do. This limit does not apply to money that we hold for you, to fraud, intent or gross negligence on our side, or where the law allows no limit.',
        ),
      ],
      [
        'Ending this agreement',
        list(
          'You can end it at any time by closing your account, once your jobs are finished and your wallet is empty.',
          'We can end it when you break it. We tell you first, and you have 7 days to answer or to put it right. We do not wait when it is about safety or fraud.',
          'Sections 4, 8, 12, 13, 16, 17 and 18 still apply after the end. You still get the money that you have earned.',
        ),
      ],
      [
        'Changes to this agreement',
        paragraph(
          'When we change this agreement, the new text appears in the app with a new version number.',
        ),
      ],
      [
        'If we disagree',
        paragraph(
          'Message support first. If that has not helped within 7 days, you or we can go to mediation or to the courts. The law of the Philippines applies.',
        ),
      ],
    ],
  });
}
