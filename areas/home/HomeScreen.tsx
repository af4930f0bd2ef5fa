import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';

import { distinctServiceSlots, serviceSlotIdFor } from '@/areas/catalogue/photo-slots';
import { useOpenCategory } from '@/areas/catalogue/useOpenCategory';
import { useRequestFirstBooking } from '@/areas/catalogue/useRequestFirstBooking';
import { CustomerHeader } from '@/areas/frames/CustomerHeader';
import { CategoryTile } from '@/areas/home/CategoryTile';
import { type HomeLayout, TILE_GAP, useHomeLayout } from '@/areas/home/home-layout';
import { HomeFooter } from '@/areas/home/HomeFooter';
import { HomeIntro } from '@/areas/home/HomeIntro';
import { HomeLoadError, HomeLoading, NoServices } from '@/areas/home/HomeStates';
import { useHomeData } from '@/areas/home/useHomeData';
import { useSavedRequest } from '@/areas/home/useSavedRequest';
import { useTwinsCancelled } from '@/areas/home/useTwinsCancelled';
import { useLostFilesNotice } from '@/areas/requests/useLostFilesNotice';
import { useRequestAgain } from '@/areas/requests/useRequestAgain';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { HOME_SEE_ALL, HOME_SERVICES_TITLE, HOME_STORY_LINK } from '@/constants/home-copy';
import { customerBookingRoute, Routes } from '@/constants/routes';
import { useHeaderCollapse } from '@/hooks/useHeaderCollapse';
import type { Booking } from '@/services/bookings/booking.types';
import type { Category } from '@/services/catalogue/catalog.service';
import { customerCategoryLabel } from '@/services/catalogue/customer-category-label';

/** The first tab of a customer: where the job is, what is under way, and the services to pick from. */
export default function HomeScreen() {
  const layout = useHomeLayout();
  const data = useHomeData();
  useTwinsCancelled();
  const { categories } = data;
  const hasFailed = categories.isError && !categories.data?.length;

  if (!categories.data || hasFailed) {
    return (
      <HomeFrame layout={layout}>
        {hasFailed ? (
          <HomeLoadError layout={layout} onRetry={data.refresh} />
        ) : (
          <HomeLoading layout={layout} />
        )}
      </HomeFrame>
    );
  }
  return <HomePage data={data} layout={layout} categories={categories.data} />;
}

type HomeFrameProps = { layout: HomeLayout; collapsed?: boolean; children: ReactNode };

function HomeFrame({ layout, collapsed = false, children }: HomeFrameProps) {
  return (
    <View style={styles.screen}>
      <CustomerHeader
        collapsed={collapsed}
        compact={layout.compactBrand}
        gutter={layout.gutter}
        idPrefix="home"
      />
      {children}
    </View>
  );
}

type HomePageProps = {
  data: ReturnType<typeof useHomeData>;
  layout: HomeLayout;
  categories: readonly Category[];
};

type Cell = { key: string; category?: Category; slot?: string };

function HomePage({ data, layout, categories }: HomePageProps) {
  const router = useRouter();
  const requestFirst = useRequestFirstBooking();
  const requestAgain = useRequestAgain();
  const savedRequest = useSavedRequest(requestFirst, categories, data.active.list);
  useLostFilesNotice();
  const { collapsed, onScroll } = useHeaderCollapse(!layout.isDesktop);
  const { bookable, place } = data;
  const { isComingSoon, browse, openCategory } = useOpenCategory(place, requestFirst);
  const { columns, gutter } = layout;

  const shown = bookable.slice(0, layout.tileCount);
  const slots = distinctServiceSlots(shown.map(({ slug }) => slug));
  const cells: Cell[] = shown.map((category, index) => ({
    key: category.id,
    category,
    slot: slots[index],
  }));
  for (let spare = 0; cells.length % columns !== 0; spare += 1) {
    cells.push({ key: `grid-spacer-${spare}` });
  }

  const bookAgain = (booking: Booking) => {
    const category = bookable.find(({ id }) => id === booking.categoryId);
    if (!category) router.push(customerBookingRoute(booking.id));
    else if (requestFirst) requestAgain(booking);
    else browse(category);
  };

  return (
    <HomeFrame layout={layout} collapsed={collapsed}>
      <FlatList
        // A list can't change its number of columns: another number is another list.
        key={columns}
        columnWrapperStyle={[styles.tileRow, { paddingHorizontal: gutter }]}
        contentContainerStyle={[styles.page, { width: layout.panel }]}
        data={cells}
        keyExtractor={({ key }) => key}
        ListEmptyComponent={
          <View style={{ paddingHorizontal: gutter }}>
            <NoServices onRetry={data.refresh} />
          </View>
        }
        ListFooterComponent={
          <HomeFooter
            data={data}
            layout={layout}
            onBookAgain={bookAgain}
            requestFirst={requestFirst}
            tileCount={shown.length}
          />
        }
        ListFooterComponentStyle={styles.footer}
        ListHeaderComponent={
          <View style={{ paddingHorizontal: gutter }}>
            <HomeIntro
              data={data}
              layout={layout}
              names={shown.map(customerCategoryLabel)}
              savedRequest={savedRequest}
            />
            {shown.length > 0 ? (
              <View style={styles.tilesTitle}>
                <SectionTitle
                  title={HOME_SERVICES_TITLE}
                  link={{
                    label: HOME_SEE_ALL,
                    spoken: HOME_STORY_LINK,
                    onPress: () => router.push(Routes.CUSTOMER.SERVICES),
                    testID: 'home-see-all-services',
                  }}
                />
              </View>
            ) : null}
          </View>
        }
        numColumns={columns}
        onScroll={onScroll}
        refreshControl={
          <RefreshControl
            colors={[obColors.action]}
            onRefresh={data.refresh}
            refreshing={data.isRefreshing}
          />
        }
        renderItem={({ item: { key, category, slot } }) =>
          category ? (
            <CategoryTile
              category={category}
              isComingSoon={isComingSoon(category.id)}
              onPress={() => openCategory(category)}
              requestFirst={requestFirst}
              slot={slot ?? serviceSlotIdFor(category.slug)}
            />
          ) : (
            <View aria-hidden style={styles.spacer} testID={key} />
          )
        }
        scrollEventThrottle={16}
        testID="home-screen"
      />
    </HomeFrame>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  page: { alignSelf: 'center', paddingBottom: spacing.xl, paddingTop: spacing.base },
  tilesTitle: { marginTop: spacing.md },
  tileRow: { gap: TILE_GAP, marginBottom: spacing.base },
  spacer: { flex: 1 },
  footer: { marginTop: spacing.sm },
});
