import Svg, { Circle, G, Line, Path, Rect } from 'react-native-svg';

import { colors } from '@/components/theme/tokens';

type ServiceIconProps = { size?: number; color?: string };

type FrameProps = ServiceIconProps & { testID: string; children: React.ReactNode };

/** The grid and the line style of the icon set, so that both kinds stand side by side. */
function IconFrame({ size = 24, color = colors.text, testID, children }: FrameProps) {
  return (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke={color}
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
      testID={testID}
    >
      {children}
    </Svg>
  );
}

export function MotorcycleIcon({ size, color }: ServiceIconProps) {
  return (
    <IconFrame size={size} color={color} testID="icon-motorcycle">
      <Circle cx={5.5} cy={16.5} r={3.5} />
      <Circle cx={18.5} cy={16.5} r={3.5} />
      <Path d="M5.5 16.5 9 11h6.5l3 5.5" />
      <Path d="M15.5 11 13.5 6H17" />
      <Path d="M5.5 7.5h5" />
    </IconFrame>
  );
}

export function BroomIcon({ size, color }: ServiceIconProps) {
  return (
    <IconFrame size={size} color={color} testID="icon-broom">
      <Path d="M12 2v8" />
      <Rect x={9} y={10} width={6} height={3} rx={1} />
      <Path d="M9 13c-.6 3-2 5.4-4 7.3-.6.6-.2 1.7.7 1.7h12.6c.9 0 1.3-1.1.7-1.7-2-1.9-3.4-4.3-4-7.3" />
      <Path d="M10 17.5 9 22" />
      <Path d="M12 17.5V22" />
      <Path d="m14 17.5 1 4.5" />
    </IconFrame>
  );
}

export function PipesIcon({ size, color }: ServiceIconProps) {
  return (
    <IconFrame size={size} color={color} testID="icon-pipes">
      <Path d="M2 4h9a8 8 0 0 1 8 8v2" />
      <Path d="M2 10h8a2 2 0 0 1 2 2v2" />
      <Path d="M6 3v8" />
      <Path d="M10 14h11" />
      <Path d="M15.5 17.5c1.2 1.4 1.8 2.1 1.8 3a1.8 1.8 0 0 1-3.6 0c0-.9.6-1.6 1.8-3Z" />
    </IconFrame>
  );
}

export function AirconWindowIcon({ size, color }: ServiceIconProps) {
  return (
    <IconFrame size={size} color={color} testID="icon-aircon-window">
      <Rect x={2} y={4} width={20} height={16} rx={2} />
      <Path d="M5.5 9H12" />
      <Path d="M5.5 12H12" />
      <Path d="M5.5 15H12" />
      <Path d="M15.5 4v16" />
      <Circle cx={18.8} cy={10} r={0.9} />
      <Path d="M18.2 15h1.2" />
    </IconFrame>
  );
}

const TREAD_ANGLES = Array.from({ length: 10 }, (_, index) => index * 36);

export function TyreIcon({ size, color }: ServiceIconProps) {
  return (
    <IconFrame size={size} color={color} testID="icon-tyre">
      <Circle cx={12} cy={12} r={10} />
      <Circle cx={12} cy={12} r={5.5} />
      <Circle cx={12} cy={12} r={1.5} />
      <G strokeWidth={1.6}>
        {TREAD_ANGLES.map((angle) => (
          <Line
            key={angle}
            x1={11.5}
            y1={4.6}
            x2={12.5}
            y2={3.4}
            transform={`rotate(${angle} 12 12)`}
          />
        ))}
      </G>
    </IconFrame>
  );
}

export function PressureWasherIcon({ size, color }: ServiceIconProps) {
  return (
    <IconFrame size={size} color={color} testID="icon-pressure-washer">
      <Path d="m9.5 14.5 7-7" />
      <Rect x={3.6} y={14.1} width={7} height={4} rx={1.2} transform="rotate(-45 7.1 16.1)" />
      <Path d="M4.9 18.3C3.6 19.4 3 20.6 3 22" />
      <Path d="M19 5 21.4 2.6" />
      <Path d="M16.3 4.2 16.7 2" />
      <Path d="M19.8 7.7 22 7.3" />
    </IconFrame>
  );
}
