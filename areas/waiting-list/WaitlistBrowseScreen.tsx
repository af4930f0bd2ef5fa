import { useLocalSearchParams, useNavigation, useRouter } from 'expo-router';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import { useMayJoinWaitlist } from '@/areas/places/useWaitlistFormConfig';
import { WaitlistRoutes } from '@/areas/places/waitlist-routes';
import { useWaitlistCategories } from '@/areas/waiting-list/useWaitlistCategories';
import { Button } from '@/components/Button';
import { Card } from '@/components/Card';
import { RetryLine } from '@/components/RetryLine';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useSafeBack } from '@/hooks/useSafeBack';
import { customerCategoryLabel } from '@/services/catalogue/customer-category-label';
import { safeBack } from '@/utils/safe-back';

/** The service's part of its own path, as the stack names its screens. */
const COMING_SOON = WaitlistRoutes.CUSTOMER_COMING_SOON.split('/').at(-1);

/** Shows what the service offers to people who can't book yet. */
export function WaitlistBrowseScreen() {
  const router = useRouter();
  const navigation = useNavigation();
  const isCatalog = useLocalSearchParams().view === 'catalog';
  const goBack = useSafeBack(Routes.ROOT);
  const categories = useWaitlistCategories();
  const mayJoin = useMayJoinWaitlist('customer');

  const joinWaitingList = () => {
    const stack = navigation.getState();
    const below = stack?.routes[stack.index - 1];
    if (below?.name === COMING_SOON) safeBack(router, WaitlistRoutes.CUSTOMER_COMING_SOON);
    else router.push(WaitlistRoutes.CUSTOMER_COMING_SOON);
  };

  return (
    <AuthScreen
      appearance="original-blue"
      title="Services we offer"
      subtitle={
        isCatalog
          ? 'Explore the service catalog.'
          : 'Have a look around. You can book once we open in your area.'
      }
      onBack={goBack}
      testID="waitlist-browse"
    >
      {categories.isLoading ? (
        <ActivityIndicator accessibilityLabel="Loading services" color={obColors.action} />
      ) : null}
      {categories.isLoadingError ? (
        <RetryLine text="Couldn't load the services." onRetry={() => void categories.refetch()} />
      ) : null}
      {categories.data
        ?.filter((category) => category.showToCustomers !== false)
        .map((category) => (
          <Card key={category.id} appearance="original-blue" style={styles.card}>
            <Text style={styles.name}>{customerCategoryLabel(category)}</Text>
            {category.description ? (
              <Text style={styles.description}>{category.description}</Text>
            ) : null}
          </Card>
        ))}
      {isCatalog ? null : mayJoin ? (
        <Button
          appearance="original-blue"
          title="Join the waiting list"
          onPress={joinWaitingList}
        />
      ) : (
        <Text style={styles.description}>
          Our waiting list isn&apos;t open yet. Please check back soon.
        </Text>
      )}
    </AuthScreen>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.xs },
  name: { ...obType.title, color: obColors.ink },
  description: { ...obType.meta, color: obColors.inkBody },
});
