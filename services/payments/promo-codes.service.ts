import { apiClient } from '@/services/http/api-client.service';
import { answerRecord } from '@/services/http/service-answer';
import { givenNumber, givenText, lazy, record, type RecordOf } from '@/utils/record-fields';

const promoCodeRecord = lazy(() =>
  record({
    /** As the service writes it. */
    code: givenText(),
    discountCentavos: givenNumber(),
  }),
);
export type PromoCodeValidation = RecordOf<typeof promoCodeRecord>;

/** What a code would save on a booking of that price. The service takes the price in pesos. */
export const validatePromoCode = async (
  code: string,
  bookingAmountCentavos: number,
): Promise<PromoCodeValidation> =>
  answerRecord(
    await apiClient.post('/api/v1/promo-codes/validate', {
      code,
      bookingAmountPhp: Math.round(bookingAmountCentavos) / 100,
    }),
    promoCodeRecord,
  );
