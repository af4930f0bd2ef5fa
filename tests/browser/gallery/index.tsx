import { Link } from 'expo-router';
import { ScrollView } from 'react-native';

const PAGES = ['/controls', '/fields', '/icons', '/states', '/choices', '/media'];

export default function GalleryIndex() {
  return (
    <ScrollView contentContainerStyle={{ padding: 24, gap: 24 }}>
      {PAGES.map((page) => (
        <Link key={page} href={page}>
          {page}
        </Link>
      ))}
    </ScrollView>
  );
}
