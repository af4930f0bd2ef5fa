import { pathSegment } from '@/utils/path-segment';

test('an id stays one segment of a path, or nothing is sent', () => {
  expect(pathSegment('b-1/quotes?x=#')).toBe('b-1%2Fquotes%3Fx%3D%23');
  expect(pathSegment('...')).toBe('...');
  for (const id of ['', '.', '..', undefined as unknown as string])
    expect(() => pathSegment(id)).toThrow();
});
