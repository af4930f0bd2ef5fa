import { useWaitlistGroups } from '@/areas/waiting-list/useWaitlistCategories';
import { ServiceChips } from '@/areas/waiting-list/waitlist-form/ServiceChips';
import type { WaitlistFormState } from '@/areas/waiting-list/waitlist-form/useWaitlistForm';
import { ColumnInput } from '@/components/ColumnInput';
import { RetryLine } from '@/components/RetryLine';
import type { WaitlistRole } from '@/services/places/waitlist.service';

/** The services that a customer wants, or a provider's trades and experience. */
export function ServiceFields({ form, role }: { form: WaitlistFormState; role: WaitlistRole }) {
  const { services, fields, errors, wishLimit } = form;
  const { data: groups } = useWaitlistGroups();
  const retry = services.hasFailed ? (
    <RetryLine text="Couldn't load the services." onRetry={services.retry} />
  ) : null;
  const chips = {
    options: services.options,
    selected: services.chosen,
    onToggle: form.toggleService,
    groups,
  };

  if (role === 'provider') {
    return (
      <>
        <ServiceChips
          label="Your trade or trades"
          error={errors.trade}
          testID="waitlist-trades"
          {...chips}
        />
        {retry}
        <ColumnInput
          label={services.options.length > 0 ? 'Other trade (optional)' : 'Other trade'}
          maxLength={wishLimit}
          value={fields.wish}
          onChangeText={(wish) => form.edit({ wish }, 'trade')}
          testID="waitlist-other-trade"
        />
        <ColumnInput
          label="Years of experience (optional)"
          keyboardType="number-pad"
          maxLength={2}
          value={fields.years}
          error={errors.years}
          onChangeText={(years) => form.edit({ years }, 'years')}
          testID="waitlist-years"
        />
      </>
    );
  }
  return (
    <>
      {services.options.length > 0 ? (
        <ServiceChips label="Which services would you use?" testID="waitlist-services" {...chips} />
      ) : null}
      {retry}
      <ColumnInput
        label="A service you wish we had (optional)"
        placeholder="e.g. pet grooming at home"
        maxLength={wishLimit}
        value={fields.wish}
        onChangeText={(wish) => form.edit({ wish })}
        testID="waitlist-wish"
      />
    </>
  );
}
